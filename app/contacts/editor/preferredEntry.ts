interface Entry {
  preferred?: boolean
}

/** Adds an entry; the first one becomes the preferred one. */
export function addEntry(entries: Entry[]) {
  entries.push({ preferred: !entries.length })
}

/** Removes an entry; if only one is left, it becomes the preferred one. */
export function removeEntry(entries: Entry[], index: number) {
  entries.splice(index, 1)
  if (entries.length === 1) setPreferred(entries, 0)
}

export const setPreferred = (entries: Entry[], index: number) => entries.forEach((entry, at) => (entry.preferred = at === index))
