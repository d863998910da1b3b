import { appConfig } from './settings'

// Where the browser may keep nothing, it is kept until the page is left.
for (const name of ['localStorage', 'sessionStorage'] as const) {
  try {
    void globalThis[name]
  }
  catch {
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

/** What a full browser didn't take: it too is kept until the page is left. */
const overflow = new Map<string, string>()
const placeOf = (store: Storage, key: string) => `${store === localStorage ? 'local' : 'session'} ${key}`

function attempt<T>(use: () => T): T | null {
  try {
    return use()
  }
  catch (error) {
    console.warn('Storage', error)
    return null
  }
}

const keyOf = (name: string) => appConfig.storagePrefix + name

export const readText = (store: Storage, name: string) => overflow.get(placeOf(store, name)) ?? attempt(() => store.getItem(keyOf(name)))
export function writeText(store: Storage, name: string, text: string) {
  const isTaken = attempt(() => {
    store.setItem(keyOf(name), text)
    return true
  })
  // What stood there before would come back with the next page.
  if (!isTaken) removeStored(store, name)
  if (isTaken) overflow.delete(placeOf(store, name))
  else overflow.set(placeOf(store, name), text)
}
export function removeStored(store: Storage, name: string) {
  overflow.delete(placeOf(store, name))
  attempt(() => store.removeItem(keyOf(name)))
}
export function clearStorage() {
  overflow.clear()
  attempt(() => {
    localStorage.clear()
    sessionStorage.clear()
  })
}

/** A date is kept as its text. */
const readDate = (_name: string, value: unknown) =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/.test(value) ? new Date(value) : value

/** A broken entry, or one of another shape, counts as absent. */
export function readStored<T>(store: Storage, name: string, isValid: (value: unknown) => value is T): T | null {
  const text = readText(store, name)
  if (text === null) return null
  try {
    const value = JSON.parse(text, readDate) as unknown
    if (isValid(value)) return value
  }
  catch { /* Not JSON: as absent as a value of another shape. */ }
  return null
}

export const writeStored = (store: Storage, name: string, value: unknown) => writeText(store, name, JSON.stringify(value))

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
