/*
 * Merges the English tables into one and sets date-fns and Quasar to British English. Where tables
 * share a key, the later spread wins, `core` last.
 */
import { setDefaultOptions } from 'date-fns'
import { enGB } from 'date-fns/locale/en-GB'
import { Lang } from 'quasar'
import english from 'quasar/lang/en-GB'
import core from './core/texts/en'
import start from './core/texts/start.en'
import modules from './modules/texts.en'
import statistics from './statistics/texts/en'

export const texts = { ...modules, ...statistics, ...start, ...core }

export function applyLocale() {
  setDefaultOptions({ locale: enGB })
  Lang.set(english as Parameters<typeof Lang.set>[0])
}
