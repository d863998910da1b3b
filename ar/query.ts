/** Query parameters that the program passes to this page. */
export interface ArQuery {
  'Accept-Language'?: string
  'Authorization'?: string
  'ClientID'?: string
  'ServerPath'?: string
  'ApiVersion'?: string
}

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    // Invalid percent-encoding is kept as text.
    return text
  }
}

/** Parses a query string. Unlike `URLSearchParams`, it keeps plus signs. The first value of a repeated key counts. */
export function readQuery(search: string): ArQuery {
  const pairs = search
    .replace(/^\?/, '')
    .split('&')
    .map((pair): [string, string] => {
      const [, key = '', value = ''] = /^([^=]*)=?(.*)$/s.exec(pair)!
      return [decoded(key), decoded(value)]
    })
  return Object.fromEntries(pairs.reverse())
}
