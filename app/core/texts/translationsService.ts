import type { Language } from '../records'
import { shallowRef } from 'vue'
import { debug } from '../log'
import startEnglish from './start.en'
import startItalian from './start.it'

/** Names a text; the language of the user says how it is put. */
export type TextKey = string

type Dictionary = Readonly<Record<TextKey, string>>

/** The texts of a language beyond those of the first screen. */
export interface LanguageTexts {
  texts: Dictionary
  /** Puts month names, and what the screen framework says by itself, into this language. */
  applyLocale: () => void
}

const english: Language = { id: 'en', description: 'English', icon: 'gb' }
const languages: Language[] = [english, { id: 'it', description: 'Italiano', icon: 'it' }]

const dictionaries = shallowRef<Record<string, Dictionary>>({ en: startEnglish, it: startItalian })
const current = shallowRef(english)
let loaders: Record<string, () => Promise<LanguageTexts>> = {}
/** Until the first page behind the login, the start texts are enough. */
let needsAll = false
/** The language whose texts and formats are on the screen. */
let inForce: string | undefined

export const getAvailables = () => languages
export const getCurrent = () => current.value

/** Texts for a language that the program doesn't speak are English. */
const spoken = ({ id }: Language) => id in dictionaries.value ? id : english.id

export function setCurrent(language: Language) {
  debug('Current language:', language.description)
  current.value = language
  document.documentElement.lang = spoken(language)
  if (needsAll) loadTexts().catch(error => console.warn('Texts', error))
}

/** Brings all texts of the current language. */
export async function loadTexts(): Promise<void> {
  needsAll = true
  const id = spoken(current.value)
  if (id === inForce) return
  const { texts, applyLocale } = await loaders[id]!()
  dictionaries.value = { ...dictionaries.value, [id]: texts }
  // Who waits wants the texts of the language that was chosen meanwhile.
  if (id !== spoken(current.value)) return loadTexts()
  applyLocale()
  inForce = id
}

/** Starts in the browser's language where the program speaks it. */
export function startTexts(allTexts: typeof loaders, browserLanguage = navigator.language) {
  loaders = allTexts
  const [id] = browserLanguage.split('-')
  setCurrent(languages.find(language => language.id === id) ?? english)
}

type Values = Record<string, string | number>

const textIn = (id: string, key: TextKey) => dictionaries.value[id]?.[key]
/** Until the texts of a language just chosen are here, those on the screen stay. */
const find = (key: TextKey) => textIn(spoken(current.value), key) ?? textIn(inForce ?? english.id, key) ?? textIn(english.id, key)

const missing = new Set<string>()

/** The text as the tables hold it, with its places for values; a key without any text shows itself, which is a fault. */
export function textOf(key: TextKey): string {
  const text = find(key)
  if (text === undefined && !missing.has(key)) {
    missing.add(key)
    console.error('No text for', key)
  }
  return text ?? key
}

/** Puts values into the places that a text keeps for them. */
export const fill = (text: string, values: Values) =>
  text.replace(/{{\s*(\w+)\s*}}/g, (place, name: string) => String(values[name] ?? place))

/** The text of a key in the current language, else in English. */
export const t = (key: TextKey, values: Values = {}): string => fill(textOf(key), values)

/** The same for a word of the server's or of people, which may be a key or not. */
export const tIfKnown = (word: string): string => find(word) ?? word
