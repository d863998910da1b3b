import { parseUrl } from '@/core/browsers'

/** Parameters may stand anywhere in an address, even for its host. */
export function isAddress(text = '') {
  const filled = text.replace(/\{\{[^}]+\}\}/g, 'x')
  return /^[a-z][a-z\d+.-]*:\/\/[^\s/?#]+\S*$/i.test(filled) && parseUrl(filled) !== undefined
}

/** What lets others in is kept from those who look over one's shoulder. */
const isSecret = (name: string) => /^(?:authorization|cookie)$|key|token|secret/i.test(name)
export const shownHeader = (name: string, value: string) => (isSecret(name) ? '••••••••' : value)
