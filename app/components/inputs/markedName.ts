/** Splits a name into the parts before, inside and after the match. */
export function markedName(name: string, search: string): [string, string, string] {
  const start = name.toLowerCase().indexOf(search.toLowerCase())
  const end = start + search.length
  return start < 0 ? [name, '', ''] : [name.slice(0, start), name.slice(start, end), name.slice(end)]
}
