import { openDialog } from '@/core/dialogs/dialogs'

/** Answers once something was imported. */
const openImport = () => openDialog(() => import('./files/SkuImportDialog.vue'), {})
const openExport = () => openDialog(() => import('./files/SkuExportDialog.vue'), {})

export { openExport as export, openImport as import }
