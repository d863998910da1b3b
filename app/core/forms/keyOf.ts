import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let latest = 0

/** Stable `v-for` key for list entries that have no id yet, so that their components keep their state when entries are moved. */
export function keyOf(entry: object) {
  const own = toRaw(entry)
  const key = keys.get(own) ?? ++latest
  keys.set(own, key)
  return key
}

/** Gives a copy the key of its original; returns the copy. */
export function withKeyOf<Copy extends object>(original: object, copy: Copy): Copy {
  keys.set(toRaw(copy), keyOf(original))
  return copy
}
