export default {
  TEL: 'Telemetry',
  TEL_CODE: 'TEL',
  TELEMETRY_CODE: 'TEL',
  TEL_MANAGER: 'TEL - Manager',
  TEL_READER: 'TEL - Reader',
  TEL_MANAGER_SM: 'Manager',
  TEL_READER_SM: 'Reader',

  map: 'Map',
  maps: 'Maps',

  topics: 'Topics',
}
