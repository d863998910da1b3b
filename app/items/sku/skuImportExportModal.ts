/*
 * Opens the SKU import and export dialogs, whose components are imported dynamically.
 */
import { openDialog } from '@/core/dialogs/dialogs'

/** Resolves after an import. */
const openImport = () => openDialog(() => import('./files/SkuImportDialog.vue'), {})
const openExport = () => openDialog(() => import('./files/SkuExportDialog.vue'), {})

/**
 * Reserved words can't name functions, but they can name exports.
 */
export { openExport as export, openImport as import }
