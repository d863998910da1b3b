/*
 * Offers the sample download, export and import of SKUs and of their line associations. Two
 * factories do the work, so that both kinds of data differ only in path and file name. Downloads
 * hand an authorised link to `saveSheet`, while imports post the file as form data.
 */
import { impExpFileType } from '@/core/constants'
import { authorisedLink, fillAddress, getModuleResourcePath } from '@/core/server/restUtils'
import { post } from '@/core/server/server'
import { type FileFormat, saveSheet } from '@/core/server/sheetFiles'

/**
 * The format goes into the address as well as to `saveSheet`, so both have to agree; without one,
 * it is xlsx in both places.
 */
const downloadOf =
  (path: string, name: string) =>
  (format: FileFormat = impExpFileType.xlsx) =>
    saveSheet(authorisedLink(fillAddress(getModuleResourcePath('sku', path), { format })), name, format)

/** With `integration`, adds to the existing data; otherwise replaces it. */
const importOf = (path: string) => (file: File, integration: boolean) => {
  const form = new FormData()
  form.append('file', file)
  return post(getModuleResourcePath('sku', path), form, { integration })
}

export const getSkuSample = downloadOf('files/sku/sample', 'sku_sample')
export const skuExport = downloadOf('files/sku', 'sku')
export const skuImport = importOf('files/sku')

export const getSkuAssSample = downloadOf('files/skuLineAssociations/sample', 'sku_line_sample')
export const skuAssExport = downloadOf('files/skuLineAssociations', 'sku_line')
export const skuAssImport = importOf('files/skuLineAssociations')
