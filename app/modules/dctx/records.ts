import type { FileId, Id, SkuId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Item, Sku, Tag } from '@/items/records'
import { type Language, normaliseWord } from '@/core/records'
import { normaliser } from '@/core/server/normalise'

export type DocumentId = Id<'document'>
export type VersionId = Id<'document version'>

export interface DocumentFile {
  id: FileId
  fileName: string
  /** In bytes. */
  fileDimension: number | null
  /** In which it is written; there may be none. */
  languages: Language[]
}

/** The place of a file in a version that is being edited: without an id it waits for one. */
export type FileSlot = Pick<DocumentFile, 'languages'> & { [Field in 'id' | 'fileName' | 'fileDimension']?: DocumentFile[Field] | null }

export interface DocumentVersion {
  id: VersionId
  versionName: string
  /** Nothing for a version that never expires. */
  expirationTime?: number | null
  hidden: boolean
  /** At most one in a document. */
  defaultVersion: boolean
  files: DocumentFile[]
}
export const normaliseVersion = normaliser<DocumentVersion>(
  { versionName: '', files: [] },
  {
    files: normaliser<DocumentFile>({ fileName: '', fileDimension: null, languages: [] }),
  },
)

/** A version as it is edited. */
export type VersionDraft = Partial<Omit<DocumentVersion, 'files'>> & { files: FileSlot[] }

export interface Document {
  id: DocumentId
  /** By the id of the language. */
  name: Record<string, string>
  tags: Tag[]
  items: Pick<Item, 'id' | 'name'>[]
  skus: (Pick<Sku, 'code' | 'description'> & { id: SkuId })[]
  /** Who may read it. */
  users: Pick<User, 'id' | 'firstName' | 'surname'>[]
  hidden: boolean
  versions: DocumentVersion[]
  /** Missing while none is the default. */
  defaultVersion?: DocumentVersion | null
}
export const normaliseDocument = normaliser<Document>(
  { name: {}, tags: [], items: [], skus: [], users: [], versions: [] },
  { tags: normaliseWord, versions: normaliseVersion, defaultVersion: normaliseVersion },
)

/** A document as it is edited, be it new. */
export type DocumentDraft = Partial<Pick<Document, 'id' | 'users' | 'defaultVersion'>>
  & Omit<Document, 'id' | 'users' | 'versions' | 'defaultVersion'> & { versions: VersionDraft[] }
