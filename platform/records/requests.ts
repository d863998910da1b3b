import type { CallModule } from '../../app/calls/records.ts'
import type { RoleCode } from '../../app/core/constants.ts'
import type { Priority, RequestStatus, SolutionStatus } from '../../app/requests/records.ts'

/** A user who helps with a request. The operators who asked for help are in `operatorIds`. */
export interface AssistanceRecord {
  userId: number
  role: RoleCode
  since: number
  /** The time worked in milliseconds; null until it is entered. */
  duration: number | null
}

/** A request for assistance. Each of the three kinds has a service of its own. */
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
  /** The production that ran on the line when the request was opened. */
  productionId: number | null
  /** The planned maintenance activity that the request belongs to. */
  activityId: number | null
  categoryId: number | null
  /** The stage of a production order that the request is about. If the request is `blocking`, the stage can't end before it is closed. */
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
  replacements: { componentId: number; quantity: number }[]
}

/** A category of requests. Productions and production orders share theirs. */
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
