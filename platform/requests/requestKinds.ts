import type { CallModule } from '../../app/calls/records.ts'
import { type RoleCode, userTypes } from '../../app/core/constants.ts'

const { MNT_OPERATOR, MNT_MAINTENANCE_ASSISTANCE, MNT_SUPERVISOR, MNT_MANAGER, PRD_OPERATOR, PRD_SUPERVISOR, PRD_MANAGER } = userTypes

/** The roles in a request: `operator` asks for help, `helper` accepts the request, `leader` can be invited. */
interface RoleSet {
  operator: RoleCode
  helper: RoleCode
  leader: RoleCode
  /** These roles see requests without taking part in them, and may join and close them. */
  leaders: readonly RoleCode[]
}
const ofProduction: RoleSet = { operator: PRD_OPERATOR, helper: PRD_SUPERVISOR, leader: PRD_MANAGER, leaders: [PRD_MANAGER] }

export const roleSets: Record<CallModule, RoleSet> = {
  'maintenance': {
    operator: MNT_OPERATOR,
    helper: MNT_MAINTENANCE_ASSISTANCE,
    leader: MNT_SUPERVISOR,
    leaders: [MNT_SUPERVISOR, MNT_MANAGER],
  },
  'production': ofProduction,
  'production-order': ofProduction,
}

/** The module in the codes of notices and in chats, which is the same for productions and orders. */
export const noticeModules = {
  'maintenance': 'MAINTENANCE',
  'production': 'PRODUCTION',
  'production-order': 'PRODUCTION',
} as const satisfies Record<CallModule, string>
