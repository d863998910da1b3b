/*
 * Serves a stored document file by its id, looked up for the caller through ownRecord.
 */
import { ownRecord } from '../rights.ts'
import type { Service } from '../server.ts'

/** Documents as files. */
export const files: Service = ({ at, records: { documentFiles } }) => {
  at('vorkanta-dctx').get('documents/:id/file', ({ caller, params }) => ownRecord(caller, documentFiles, params.id))
}
