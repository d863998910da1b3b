import { exportFile } from 'quasar'
import { impExpFileType } from '@/core/constants'
import { authorisedLink, fillAddress, getModuleResourcePath } from '@/core/server/restUtils'
import { getFile, post } from '@/core/server/server'
import { deviceUtil } from '@/device/device'

export type FileFormat = (typeof impExpFileType)[keyof typeof impExpFileType]

const types: Record<FileFormat, string> = {
  XLSX: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  XLS: 'application/vnd.ms-excel',
  CSV: 'text/csv',
}

/** Saves the file that the server makes; a phone leaves that to its browser. */
const downloadOf = (path: string, name: string) => async (format: FileFormat = impExpFileType.xlsx) => {
  const address = authorisedLink(fillAddress(getModuleResourcePath('sku', path), { format }))
  if (deviceUtil.isDevice) return deviceUtil.openLink(address)
  exportFile(`${name}.${format.toLowerCase()}`, await getFile(address), types[format])
}

/** Adds to the present data with `integration`, and else takes their place. */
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
