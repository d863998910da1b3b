/*
 * Maps each kind of data to its texts, its icon and the service functions for sample, export and
 * import, so that code given a `FileKind` needs no case distinction.
 */
import * as service from './SkuImportExportService'

/** Types of data that can be imported and exported. */
export const fileKinds = {
  LIST: {
    title: 'sku_list',
    icon: 'fa-list',
    importHint: 'import_sku_list_des',
    exportHint: 'export_sku_list_des',
    getSample: service.getSkuSample,
    export: service.skuExport,
    import: service.skuImport,
  },
  ASS: {
    title: 'sku_line_associations',
    icon: 'fa-link',
    importHint: 'import_sku_line_associations_des',
    exportHint: 'export_sku_line_associations_des',
    getSample: service.getSkuAssSample,
    export: service.skuAssExport,
    import: service.skuAssImport,
  },
} as const
/**
 * Derived from the keys, so a new entry extends the type by itself.
 */
export type FileKind = keyof typeof fileKinds
