import type { Document } from './records'
import { getLanguages } from '@/core/organisation/enumsService'
import { getCurrent } from '@/core/texts/translationsService'

/** Name in the current language, or in the first one available. */
export const getNameByCurrentLanguage = ({ name }: { name?: Document['name'] | null }) =>
  name?.[getCurrent().id] || Object.values(name ?? {})[0] || '-'

export const getLanguageObj = (id: string) => getLanguages().find(language => language.id === id) ?? null

/** `defaultVersion` is missing in documents that are part of other records. */
export const defaultVersionOf = ({ defaultVersion, versions }: Partial<Pick<Document, 'defaultVersion' | 'versions'>>) =>
  defaultVersion ?? versions?.find(version => version.defaultVersion)

export type DocumentStatus = 'ok' | 'expired' | 'hidden'

export const isExpired = ({ expirationTime }: { expirationTime?: number | null }) => Boolean(expirationTime) && expirationTime! < Date.now()

export function getDocumentStatus(document: Document): DocumentStatus {
  if (document.hidden) return 'hidden'
  return isExpired(defaultVersionOf(document) ?? {}) ? 'expired' : 'ok'
}

const descriptions = { ok: 'valid_document', expired: 'expired_default_version', hidden: 'hidden_document' } as const

/** Text key of the status. */
export const getDocumentStatusDes = (document: Document) => descriptions[getDocumentStatus(document)]
