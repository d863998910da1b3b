import type { DeliveryNoteId, FileId } from './ids'
import { modules } from './constants'
import { authorisedLink, getModuleResourcePath } from './server/restUtils'
import { getUser } from './session/storedSession'

/** Without a file or a session there is no address. */
function link(path: string, id: FileId | DeliveryNoteId | null | undefined, token = getUser()?.accessToken, language?: string) {
  return id && token ? authorisedLink(path, { id }, token, language) : ''
}

/** Where the file of a document is downloaded from. */
export const getFileUrlById = (id?: FileId | null, token?: string) =>
  link(getModuleResourcePath(modules.dctx, 'documents/:id/file'), id, token)

/** Where the server prints a transport document, in the asked language. */
export const getDdtUrlById = (id?: DeliveryNoteId | null, token?: string, language?: string) =>
  link(getModuleResourcePath(modules.wrh, 'deliveryNotes/:id/pdf'), id, token, language)
