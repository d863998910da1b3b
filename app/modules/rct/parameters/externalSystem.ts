import type { ExternalSystem } from '../records'
import { shallowReactive, toRaw } from 'vue'
import { parseUrl } from '@/core/browsers'

const typedTexts = new WeakMap<ExternalSystem, { body: string; header: string }>()
/** What is typed for a call but isn't part of it yet: a body with a fault, the name of another header. It stays while the form is hidden. */
export function typedTextsOf(system: ExternalSystem) {
  const key = toRaw(system)
  const texts = typedTexts.get(key) ?? shallowReactive({ body: JSON.stringify(system.httpRequest.body ?? {}, null, 2), header: '' })
  typedTexts.set(key, texts)
  return texts
}

/** Parameters may stand anywhere in an address, even for its host. */
export function isAddress(text = '') {
  const filled = text.replace(/\{\{[^}]+\}\}/g, 'x')
  return /^[a-z][a-z\d+.-]*:\/\/[^\s/?#]+\S*$/i.test(filled) && parseUrl(filled) !== undefined
}

/** What lets others in is kept from those who look over one's shoulder. */
const isSecret = (name: string) => /^(?:authorization|cookie)$|key|token|secret/i.test(name)
export const shownHeader = (name: string, value: string) => (isSecret(name) ? '••••••••' : value)
