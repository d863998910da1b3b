interface Entry {
  preferred?: boolean
}

/** The first entry of a list is the preferred one. */
export function addEntry(entries: Entry[]) {
  entries.push({ preferred: !entries.length })
}

/** An entry that is left alone becomes the preferred one. */
export function removeEntry(entries: Entry[], index: number) {
  entries.splice(index, 1)
  if (entries.length === 1) setPreferred(entries, 0)
}

export const setPreferred = (entries: Entry[], index: number) => entries.forEach((entry, at) => (entry.preferred = at === index))
