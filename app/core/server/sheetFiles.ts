import { exportFile } from 'quasar'
import { deviceUtil } from '@/device/device'
import { impExpFileType } from '../constants'
import { getFile } from './server'

export type FileFormat = (typeof impExpFileType)[keyof typeof impExpFileType]

const types: Record<FileFormat, string> = {
  XLSX: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  XLS: 'application/vnd.ms-excel',
  CSV: 'text/csv',
}

/** Saves a table that the server makes at an address with its session; a phone leaves that to its browser. */
export async function saveSheet(address: string, name: string, format: FileFormat) {
  if (deviceUtil.isDevice) return deviceUtil.openLink(address)
  exportFile(`${name}.${format.toLowerCase()}`, await getFile(address), types[format])
}
