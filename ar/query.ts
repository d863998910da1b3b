/** What the program hands over in the page's address. */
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
    // A percent sign that codes nothing stands for itself.
    return text
  }
}

/** Of a key that comes twice the first value counts; a plus sign stays one. */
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
