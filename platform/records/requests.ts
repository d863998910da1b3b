import type { CallModule } from '../../app/calls/records.ts'
import type { RoleCode } from '../../app/core/constants.ts'
import type { Priority, RequestStatus, SolutionStatus } from '../../app/requests/records.ts'

/** Somebody who works on a request; the operators who asked for help stand apart. */
export interface AssistanceRecord {
  userId: number
  role: RoleCode
  since: number
  /** How long he has worked, in milliseconds, once somebody has said so. */
  duration: number | null
}

/** A request for assistance; each of the three modules has a service of its own for its kind. */
export interface RequestRecord {
  id: number
  groupId: number
  kind: CallModule
  code: string
  title: string
  problemDescription: string
  currentStatus: RequestStatus
  priority: Priority
  itemId: number
  /** What ran on the line when it was opened. */
  productionId: number | null
  /** The planned activity that it carries. */
  activityId: number | null
  categoryId: number | null
  /** The stage of a production order that it belongs to, which may have to wait for it. */
  instanceStageId: number | null
  blocking: boolean
  openingTime: number
  closureTime: number | null
  /** Opened by the platform, not by a person. */
  automaticOpening: boolean
  /** The rule that has opened it. */
  appletId?: number
  archived: boolean
  operatorIds: number[]
  assistances: AssistanceRecord[]
  chatId: number | null
  solutionStatus: SolutionStatus | null
  solutionDescription: string | null
  closureUserId: number | null
  replacements: { componentId: number, quantity: number }[]
}

/** What a request is about. Production orders share theirs with production. */
export interface RequestCategoryRecord {
  id: number
  groupId: number
  module: 'MAINTENANCE' | 'PRODUCTION'
  description: string
}

export interface ComponentRecord {
  id: number
  groupId: number
  description: string
}
