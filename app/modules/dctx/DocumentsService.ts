import type { RoleCode } from '@/core/constants'
import type { FileId, ItemId, SkuId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Upload } from '@/core/server/uploadFetch'
import type { Tag } from '@/items/records'
import type { Document, DocumentDraft, DocumentFile, DocumentId, DocumentVersion, VersionDraft, VersionId } from './records'
import { exportFile } from 'quasar'
import { setImages } from '@/components/fullscreenImage/FullscreenImagesService'
import { modules } from '@/core/constants'
import { getFileUrlById } from '@/core/files'
import { normaliseUser } from '@/core/organisation/records'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { fillAddress, getModuleResourcePath } from '@/core/server/restUtils'
import { get, getBlob, getList, getPage, type PageQuery, postFor, put, putFor, remove, saveFor } from '@/core/server/server'
import { openOnPhone } from '@/core/server/storedFiles'
import { getUser } from '@/core/session/storedSession'
import { appConfig } from '@/core/settings'
import { deviceUtil } from '@/device/device'
import { normaliseDocument, normaliseVersion } from './records'

export interface DocumentsQuery {
  /** Descriptions of tags. */
  tag?: string[]
  itemId?: ItemId
  skuId?: SkuId
  expired?: boolean | null
  moduleCode?: string | null
  /** Role in which the user searches. */
  roleCode?: RoleCode | RoleCode[] | null
}

const path = (rest = '') => getModuleResourcePath(modules.dctx, `documents${rest}`)

export const getDocuments = (page?: PageQuery, query?: DocumentsQuery) =>
  getPage<Document>(path(), page, query).then(eachRow(normaliseDocument))
export const getDocumentById = (id: DocumentId) => get<Document>(path('/:id'), { id }).then(normaliseDocument)
export const saveDocument = (document: DocumentDraft) => saveFor<Document>(path(), document).then(normaliseDocument)
export const deleteDocumentById = (id: DocumentId) => remove(path('/:id'), { id })
export const hideDocument = (id: DocumentId) => putFor<Document>(path('/:id/hide'), undefined, { id }).then(normaliseDocument)
export const makeVisibleDocument = (id: DocumentId) => putFor<Document>(path('/:id/makeVisible'), undefined, { id }).then(normaliseDocument)

export const getAssignableUsers = (id: DocumentId) => getList<User>(path('/:id/assignableUsers'), { id }).then(eachRow(normaliseUser))
/** Saves only `users`, the document's readers. */
export const setConsumer = (document: Document) =>
  putFor<Document>(path('/:id/users'), document, { id: document.id }).then(normaliseDocument)

export const saveVersion = (id: DocumentId, version: VersionDraft) =>
  version.id
    ? putFor<DocumentVersion>(path('/:id/versions/:versionId'), version, { id, versionId: version.id }).then(normaliseVersion)
    : postFor<DocumentVersion>(path('/:id/versions'), version, { id }).then(normaliseVersion)
export const deleteVersion = (id: DocumentId, versionId: VersionId) => remove(path('/:id/versions/:versionId'), { id, versionId })
export const hideVersion = (id: DocumentId, versionId: VersionId) =>
  put(path('/:id/versions/:versionId/hide'), undefined, { id, versionId })
export const makeVisibleVersion = (id: DocumentId, versionId: VersionId) =>
  put(path('/:id/versions/:versionId/makeVisible'), undefined, { id, versionId })
export const setAsDefault = (id: DocumentId, defaultVersionId: VersionId) =>
  put(path('/:id/defaultVersionSet'), { defaultVersionId }, { id })

export const searchTags = (search = '', limit?: number) =>
  getPage<Tag>(getModuleResourcePath(modules.dctx, 'tags'), {}, {}, { search, ...(limit && { lim: limit, pag: 1 }) }).then(
    eachRow(normaliseWord),
  )

/** Uploads a file. It has to be added to a version afterwards. */
export function uploadFile(file: File, upload?: Upload) {
  const form = new FormData()
  form.append('file', file)
  return postFor<{ id: FileId; size: number; name: string }>(path('/upload'), form, undefined, { upload })
}

type StoredFile = Pick<DocumentFile, 'id' | 'fileName'>

/** Downloads a file; on a phone, in its browser. */
export async function downloadFile({ id, fileName }: StoredFile) {
  const address = getFileUrlById(id)
  if (deviceUtil.isDevice) return openOnPhone(address, fileName)
  exportFile(fileName, await getBlob(address))
}

/** Shows an image or PDF, and downloads other files. File extensions are case-sensitive. */
export async function openFilePreview(file: StoredFile) {
  if (appConfig.supportedImgFormat.some(ending => file.fileName.endsWith(ending))) setImages([file.id], 0, true)
  else if (file.fileName.endsWith('.pdf'))
    deviceUtil.openLink(fillAddress(appConfig.pdfViewerUrl, { pdfId: file.id, token: getUser()?.accessToken }))
  else await downloadFile(file)
}
