import type en from './en'

const it: Record<keyof typeof en, string> = {
  TEL: 'Telemetria',
  TEL_CODE: 'TEL',
  TELEMETRY_CODE: 'TEL',
  TEL_MANAGER: 'TEL - Manager',
  TEL_READER: 'TEL - Lettore',
  TEL_MANAGER_SM: 'Manager',
  TEL_READER_SM: 'Lettore',

  map: 'Mappa',
  maps: 'Mappe',

  topics: 'Topic',
}

export default it
