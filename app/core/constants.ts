/** Module names, as used for a page's module, in server paths such as `vorkanta-dctx`, and as keys of notifications. */
export const modules = {
  main: 'main',
  maintenance: 'maintenance',
  maintenanceForCustomers: 'mfc',
  dctx: 'dctx',
  prd: 'production',
  prc: 'production-order',
  tel: 'telemetry',
  rct: 'react',
  wrh: 'warehouse',
} as const
export type ModuleRoute = (typeof modules)[keyof typeof modules]

export const statsModules = { maintenance: 'maintenance-stats', prd: 'production-stats' } as const

export const modulesCodes = ['DCTX', 'MNT', 'PRD', 'PRC', 'TEL', 'RCT', 'WRH'] as const
/** `MFC`, maintenance for customers, can't be enabled for a group: it is derived from `MNT` and the group's flags. */
export type ModuleCode = (typeof modulesCodes)[number] | 'MFC'

export const vrkColors = {
  primary: '#00546a',
  info: '#00afe3',
  default: '#bbb',
  success: '#27ae60',
  warning: '#EB9532',
  danger: '#c0392b',
  inProgress: '#3498db',
  closed: '#1e8449',
} as const

export const itemTypes = {
  generic: 'GENERIC',
  businessUnit: 'BUSINESS_UNIT',
  line: 'LINE',
  warehouse: 'WAREHOUSE',
} as const
export type ItemType = (typeof itemTypes)[keyof typeof itemTypes]

/** Role codes as the server sends them. */
export const userTypes = {
  SUPER_ADMIN: 'SUPER_ADMINISTRATOR',
  SALES_AGENT: 'SALES_AGENT',
  ADMIN: 'SYSTEM_ADMINISTRATOR',
  USER: 'USER',
  MNT_MAINTENANCE_ASSISTANCE: 'USER.MNT.MNT_MAINTENANCE_ASSISTANT',
  MNT_OPERATOR: 'USER.MNT.MNT_OPERATOR',
  MNT_MANAGER: 'USER.MNT.MNT_MANAGER',
  MNT_SUPERVISOR: 'USER.MNT.MNT_SUPERVISOR',
  DCTX_CONSUMER: 'USER.DCTX.DCTX_CONSUMER',
  DCTX_MANAGER: 'USER.DCTX.DCTX_DOCUMENT_MANAGER',
  PRD_OPERATOR: 'USER.PRD.PRD_OPERATOR',
  PRD_SUPERVISOR: 'USER.PRD.PRD_SUPERVISOR',
  PRD_MANAGER: 'USER.PRD.PRD_MANAGER',
  TEL_READER: 'USER.TEL.TEL_READER',
  TEL_MANAGER: 'USER.TEL.TEL_MANAGER',
  RCT_MANAGER: 'USER.RCT.RCT_MANAGER',
  WRH_MANAGER: 'USER.WRH.WRH_MANAGER',
} as const
export type RoleCode = (typeof userTypes)[keyof typeof userTypes]

export const sensorTypes = { photocell: 'PHOTOCELL' } as const
export const impExpFileType = { xlsx: 'XLSX', xls: 'XLS', csv: 'CSV' } as const
export const emailTypes = ['PERSONAL', 'WORK'] as const
export const phoneNumberTypes = ['MOBILE', 'HOME', 'WORK', 'OTHER'] as const
