import { toRaw } from 'vue'

const keys = new WeakMap<object, number>()
let latest = 0

/** Tells entries of a list apart that have no id yet: each keeps its form, with what goes on in it, wherever it is moved. */
export function keyOf(entry: object) {
  const own = toRaw(entry)
  const key = keys.get(own) ?? ++latest
  keys.set(own, key)
  return key
}
