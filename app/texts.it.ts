/*
 * Merges the Italian tables into one and sets date-fns and Quasar to Italian. Its exports have the
 * names of the English ones, so either can be used.
 */
import { setDefaultOptions } from 'date-fns'
import { it } from 'date-fns/locale/it'
import { Lang } from 'quasar'
import italian from 'quasar/lang/it'
import core from './core/texts/it'
import start from './core/texts/start.it'
import modules from './modules/texts.it'
import statistics from './statistics/texts/it'

export const texts = { ...modules, ...statistics, ...start, ...core }

export function applyLocale() {
  setDefaultOptions({ locale: it })
  Lang.set(italian as Parameters<typeof Lang.set>[0])
}
