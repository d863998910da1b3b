import type en from './en'

/**
 * Typed by the keys of the English texts, so a missing or surplus key fails the type check.
 */
const it: Record<keyof typeof en, string> = {
  DCTX: 'Ziz Uv Ereduda',
  DCTX_CODE: 'DAZ',
  DCTX_CONSUMER: 'DAZ - Lettore',
  DCTX_DOCUMENT_MANAGER: 'DAZ - Amministratore documenti',
  DCTX_CONSUMER_SM: 'Lettore',
  DCTX_DOCUMENT_MANAGER_SM: 'Amministratore documenti',

  documents: 'Documenti',
  document: 'Documento',

  version: 'Versione',
  upload_in_progress: 'Upload in corso',
}

export default it
