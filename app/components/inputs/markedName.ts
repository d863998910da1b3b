/** A name in three pieces, the second being what was searched for. */
export function markedName(name: string, search: string): [string, string, string] {
  const start = name.toLowerCase().indexOf(search.toLowerCase())
  const end = start + search.length
  return start < 0 ? [name, '', ''] : [name.slice(0, start), name.slice(start, end), name.slice(end)]
}
