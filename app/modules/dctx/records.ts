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
  /** Languages of the content; may be empty. */
  languages: Language[]
}

/** A file of an edited version; without an `id` until it is uploaded. */
export type FileSlot = Pick<DocumentFile, 'languages'> & { [Field in 'id' | 'fileName' | 'fileDimension']?: DocumentFile[Field] | null }

export interface DocumentVersion {
  id: VersionId
  versionName: string
  /** Missing if the version never expires. */
  expirationTime?: number | null
  hidden: boolean
  /** True for at most one version of a document. */
  defaultVersion: boolean
  files: DocumentFile[]
}
export const normaliseVersion = normaliser<DocumentVersion>(
  { versionName: '', files: [] },
  {
    files: normaliser<DocumentFile>({ fileName: '', fileDimension: null, languages: [] }),
  },
)

/** An edited version. */
export type VersionDraft = Partial<Omit<DocumentVersion, 'files'>> & { files: FileSlot[] }

export interface Document {
  id: DocumentId
  /** Name by language id. */
  name: Record<string, string>
  tags: Tag[]
  items: Pick<Item, 'id' | 'name'>[]
  skus: (Pick<Sku, 'code' | 'description'> & { id: SkuId })[]
  /** The document's readers. */
  users: Pick<User, 'id' | 'firstName' | 'surname'>[]
  hidden: boolean
  versions: DocumentVersion[]
  defaultVersion?: DocumentVersion | null
}
export const normaliseDocument = normaliser<Document>(
  { name: {}, tags: [], items: [], skus: [], users: [], versions: [] },
  { tags: normaliseWord, versions: normaliseVersion, defaultVersion: normaliseVersion },
)

/** An edited document, possibly a new one. */
export type DocumentDraft = Partial<Pick<Document, 'id' | 'users' | 'defaultVersion'>>
  & Omit<Document, 'id' | 'users' | 'versions' | 'defaultVersion'> & { versions: VersionDraft[] }
