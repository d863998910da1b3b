/** Parameters may stand anywhere in an address, even for its host. */
export function isAddress(text = '') {
  const filled = text.trim().replace(/\{\{[^}]+\}\}/g, 'x')
  if (!/^[a-z][a-z\d+.-]*:\/\/[^\s/?#]+\S*$/i.test(filled)) return false
  try {
    return Boolean(new URL(filled))
  }
  catch {
    return false
  }
}

/** Wrapped, since null is JSON too. */
export function readJson(text: string): { value: unknown } | undefined {
  try {
    return { value: JSON.parse(text) as unknown }
  }
  catch {
    return undefined
  }
}

/** What lets others in is kept from those who look over one's shoulder. */
const isSecret = (name: string) => /^(?:authorization|cookie)$|key|token|secret/i.test(name)
export const shownHeader = (name: string, value: string) => isSecret(name) ? '••••••••' : value
