/**
 * English texts of the documents module; their keys are the ones the Italian texts must have as
 * well.
 */
export default {
  DCTX: 'Ziz Uv Ereduda',
  DCTX_CODE: 'DAZ',
  DCTX_CONSUMER: 'DAZ - Reader',
  DCTX_DOCUMENT_MANAGER: 'DAZ - Documents manager',
  DCTX_CONSUMER_SM: 'Reader',
  DCTX_DOCUMENT_MANAGER_SM: 'Documents manager',

  documents: 'Documents',
  document: 'Document',

  version: 'Version',
  upload_in_progress: 'Upload in progress',
}
