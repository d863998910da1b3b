import type { RoleCode } from '../../app/core/constants.ts'
import type { Message } from '../core/refusal.ts'

export interface GroupRecord {
  id: number
  vrkId: string
  name: string
  vatNumber: string | null
  imageId: number | null
  active: boolean
  supplierId: number | null
  serviceSupplier: boolean
  internalMaintenanceService: boolean
  sdkAccountActive: boolean
  salesAgentIds: number[]
  modules: ModuleKey[]
  acceptedContractId: number | null
  timeZoneId: string
  workingDayStartTime: string
  /** Who may start a production. */
  productionRoles: RoleCode[]
  /** Who may plan a maintenance activity. */
  schedulingRoles: RoleCode[]
}
/** The modules that a group can use. `PRD` includes production orders. */
export type ModuleKey = 'DCTX' | 'MNT' | 'PRD' | 'TEL' | 'RCT' | 'WRH'

export interface UserRecord {
  id: number
  vrkId: string
  groupId: number
  firstName: string
  surname: string
  email: string
  password: string
  languageId: string
  imageId: number | null
  /** Module roles, and the platform role, such as administrator, if the user has one. */
  roles: RoleCode[]
  categoryIds: number[]
  hourlyPrice: number | null
  accountDeactivated: boolean
  accountLocked: boolean
  wrongPasswords: number
}

export interface SessionRecord {
  id: number
  /** The same for all sessions that were refreshed since one sign-in, so that they can be revoked together. */
  signInId: number
  token: string
  userId: number
  expires: number
  revoked: boolean
  deviceInfo: string
}

/** A phone that receives push notifications. */
export interface DeviceRecord {
  id: number
  userId: number
  token: string
}

export interface TicketRecord {
  id: number
  userId: number
  module: string
  summary: string
  description: string
}

export interface ContractRecord {
  id: number
  text: Message
}
