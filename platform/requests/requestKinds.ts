import type { CallModule } from '../../app/calls/records.ts'
import { type RoleCode, userTypes } from '../../app/core/constants.ts'

const { MNT_OPERATOR, MNT_MAINTENANCE_ASSISTANCE, MNT_SUPERVISOR, MNT_MANAGER, PRD_OPERATOR, PRD_SUPERVISOR, PRD_MANAGER } = userTypes

/** Who asks for help, who takes a request in charge, and who can be called in. */
interface RoleSet {
  operator: RoleCode
  helper: RoleCode
  leader: RoleCode
  /** Whoever sees all of it without taking part, may join, and may end it. */
  leaders: readonly RoleCode[]
}
const ofProduction: RoleSet = { operator: PRD_OPERATOR, helper: PRD_SUPERVISOR, leader: PRD_MANAGER, leaders: [PRD_MANAGER] }

export const roleSets: Record<CallModule, RoleSet> = {
  'maintenance': { operator: MNT_OPERATOR, helper: MNT_MAINTENANCE_ASSISTANCE, leader: MNT_SUPERVISOR, leaders: [MNT_SUPERVISOR, MNT_MANAGER] },
  'production': ofProduction,
  'production-order': ofProduction,
}

/** Notices and chats tell only these two apart. */
export const noticeModules = { 'maintenance': 'MAINTENANCE', 'production': 'PRODUCTION', 'production-order': 'PRODUCTION' } as const satisfies Record<CallModule, string>
