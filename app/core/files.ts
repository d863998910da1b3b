import type { DeliveryNoteId, FileId } from './ids'
import { modules } from './constants'
import { authorisedLink, getModuleResourcePath } from './server/restUtils'
import { getUser } from './session/storedSession'

/** An empty string without an id or a session. */
function link(path: string, id: FileId | DeliveryNoteId | null | undefined, token = getUser()?.accessToken, language?: string) {
  return id && token ? authorisedLink(path, { id }, token, language) : ''
}

/** Download URL of a document's file. */
export const getFileUrlById = (id?: FileId | null, token?: string) =>
  link(getModuleResourcePath(modules.dctx, 'documents/:id/file'), id, token)

/** URL of a transport document (DDT) as PDF, in the given language. */
export const getDdtUrlById = (id?: DeliveryNoteId | null, token?: string, language?: string) =>
  link(getModuleResourcePath(modules.wrh, 'deliveryNotes/:id/pdf'), id, token, language)
