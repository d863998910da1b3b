import type { ExternalSystem } from '../records'
import { shallowReactive, toRaw } from 'vue'
import { parseUrl } from '@/core/browsers'

export const writeBody = ({ httpRequest }: ExternalSystem) => JSON.stringify(httpRequest.body ?? {}, null, 2)

const typedTexts = new WeakMap<ExternalSystem, { body: string; header: string }>()
/** Typed texts that aren't part of the request yet: invalid JSON, the name of a new header. Kept while the form is unmounted. */
export function typedTextsOf(system: ExternalSystem) {
  const key = toRaw(system)
  const texts = typedTexts.get(key) ?? shallowReactive({ body: writeBody(system), header: '' })
  typedTexts.set(key, texts)
  return texts
}

/** Validates a URL that may contain parameters, even as its host. */
export function isAddress(text = '') {
  const filled = text.replace(/\{\{[^}]+\}\}/g, 'x')
  return /^[a-z][a-z\d+.-]*:\/\/[^\s/?#]+\S*$/i.test(filled) && parseUrl(filled) !== undefined
}

/** Credentials are masked. */
const isSecret = (name: string) => /^(?:authorization|cookie)$|key|token|secret/i.test(name)
export const shownHeader = (name: string, value: string) => (isSecret(name) ? '••••••••' : value)
