import { ignored } from './log'
import { appConfig } from './settings'

// In-memory fallback for browsers that block local or session storage.
for (const name of ['localStorage', 'sessionStorage'] as const) {
  try {
    void globalThis[name]
  } catch (error) {
    ignored(error)
    Object.defineProperty(globalThis, name, { value: createMemory() })
  }
}

function createMemory(): Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'clear'> {
  const texts = new Map<string, string>()
  return {
    getItem: key => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: key => void texts.delete(key),
    clear: () => texts.clear(),
  }
}

/** In-memory fallback for entries that exceed the storage quota. */
const overflow = new Map<string, string>()
const placeOf = (store: Storage, key: string) => `${store === localStorage ? 'local' : 'session'} ${key}`

function attempt<T>(use: () => T): T | null {
  try {
    return use()
  } catch (error) {
    console.warn('Storage', error)
    return null
  }
}

const keyOf = (name: string) => appConfig.storagePrefix + name

export const readText = (store: Storage, name: string) => overflow.get(placeOf(store, name)) ?? attempt(() => store.getItem(keyOf(name)))
export function writeText(store: Storage, name: string, text: string) {
  const isStored = attempt(() => {
    store.setItem(keyOf(name), text)
    return true
  })
  // Else the old value would come back after a reload.
  if (!isStored) removeStored(store, name)
  if (isStored) overflow.delete(placeOf(store, name))
  else overflow.set(placeOf(store, name), text)
}
export function removeStored(store: Storage, name: string) {
  overflow.delete(placeOf(store, name))
  attempt(() => store.removeItem(keyOf(name)))
}
/** Names of all stored values that begin like this. */
export const storedNames = (store: Storage, beginning: string) =>
  (attempt(() => Object.keys(store)) ?? []).filter(key => key.startsWith(keyOf(beginning))).map(key => key.slice(keyOf('').length))
export function clearStorage() {
  overflow.clear()
  attempt(() => {
    localStorage.clear()
    sessionStorage.clear()
  })
}

/** JSON reviver that restores dates, which are stored as ISO strings. */
const readDate = (_name: string, value: unknown) =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/.test(value) ? new Date(value) : value

/** Reads a stored value; null if it is missing, invalid JSON, or rejected by `isValid`. */
export function readStored<T>(store: Storage, name: string, isValid: (value: unknown) => value is T): T | null {
  const text = readText(store, name)
  if (text === null) return null
  try {
    const value = JSON.parse(text, readDate) as unknown
    if (isValid(value)) return value
  } catch (error) {
    ignored(error)
  }
  return null
}

export const writeStored = (store: Storage, name: string, value: unknown) => writeText(store, name, JSON.stringify(value))

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
