import type { Language } from '../records'
import { shallowRef } from 'vue'
import { debug } from '../log'
import startEnglish from './start.en'
import startItalian from './start.it'

/** Key of a text in the translation tables. */
export type TextKey = string

type Dictionary = Readonly<Record<TextKey, string>>

/** All texts of a language, loaded after the login page, which only needs the start texts. */
export interface LanguageTexts {
  texts: Dictionary
  /** Sets the locale of date-fns and Quasar. */
  applyLocale: () => void
}

const english: Language = { id: 'en', description: 'English', icon: 'gb' }
const languages: Language[] = [english, { id: 'it', description: 'Italiano', icon: 'it' }]

const dictionaries = shallowRef<Record<string, Dictionary>>({ en: startEnglish, it: startItalian })
const current = shallowRef(english)
let loaders: Record<string, () => Promise<LanguageTexts>> = {}
/** False until the first page after the login: before that, the start texts are enough. */
let needsAll = false
/** The language whose texts and locale are loaded and shown. */
let shownLanguage: string | undefined

export const getAvailables = () => languages
export const getCurrent = () => current.value

/** Id of the language, or English as the fallback for unsupported ones. */
const supportedId = ({ id }: Language) => id in dictionaries.value ? id : english.id

export function setCurrent(language: Language) {
  debug('Current language:', language.description)
  current.value = language
  document.documentElement.lang = supportedId(language)
  if (needsAll) loadTexts().catch(error => console.warn('Texts', error))
}

/** Loads all texts of the current language. */
export async function loadTexts(): Promise<void> {
  needsAll = true
  const id = supportedId(current.value)
  if (id === shownLanguage) return
  const { texts, applyLocale } = await loaders[id]!()
  dictionaries.value = { ...dictionaries.value, [id]: texts }
  // Race condition: another language was chosen while this one was loading.
  if (id !== supportedId(current.value)) return loadTexts()
  applyLocale()
  shownLanguage = id
}

/** Starts in the browser's language if it is supported, else in English. */
export function startTexts(allTexts: typeof loaders, browserLanguage = navigator.language) {
  loaders = allTexts
  const [id] = browserLanguage.split('-')
  setCurrent(languages.find(language => language.id === id) ?? english)
}

type Values = Record<string, string | number>

const textIn = (id: string, key: TextKey) => dictionaries.value[id]?.[key]
/** Falls back to the previous language while a newly chosen one is loading, and then to English. */
const find = (key: TextKey) => textIn(supportedId(current.value), key) ?? textIn(shownLanguage ?? english.id, key) ?? textIn(english.id, key)

const missing = new Set<string>()

/** The text with unfilled placeholders. A missing text is logged as an error, and its key shown instead. */
export function textOf(key: TextKey): string {
  // A record may lack the code that is to be shown.
  if (!key) return ''
  const text = find(key)
  if (text === undefined && !missing.has(key)) {
    missing.add(key)
    console.error('No text for', key)
  }
  return text ?? key
}

/** Fills in placeholders such as `{{name}}`. */
export const fill = (text: string, values: Values) =>
  text.replace(/{{\s*(\w+)\s*}}/g, (place, name: string) => String(values[name] ?? place))

/** The text of a key in the current language, else in English. */
export const t = (key: TextKey, values: Values = {}): string => fill(textOf(key), values)

/** A key made of a server's code, such as `stage_ACTIVE`, if it has a text; else the code itself, which is then shown as it came. */
export const keyOf = (key: TextKey, code: string): TextKey => (find(key) === undefined ? code : key)

/** Translates a word from the server or a user if it is a text key; else returns it unchanged. */
export const tIfKnown = (word: string): string => find(word) ?? word
