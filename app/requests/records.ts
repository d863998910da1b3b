import type { ChatId, VideoChat } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { Id, ItemId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import type { Item } from '@/items/records'
import { normaliser } from '@/core/server/normalise'

export type RequestId = Id<'request'>
/** Same type as in the production module, which can't be imported here. */
export type OrderStageId = Id<'stage of a production'>
export type ChatMessageId = Id<'chat message'>

export type RequestStatus = 'PENDING' | 'ACCEPTED' | 'CLOSED'
export type Priority = 'LOW' | 'MEDIUM' | 'HIGH'
export type SolutionStatus = 'SOLVED' | 'UNSOLVED'

/** A word entered by users, such as a category. A new one has no `id`. */
export interface Described<Kind extends string> {
  id: Id<Kind> | null
  description: string
}
export type RequestCategory = Described<'request category'>
export type MaintenanceComponent = Described<'component'>

export type ParticipantUser = Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>

export interface RequestParticipant {
  user: ParticipantUser
  /** Missing for users who opened the request. */
  role?: Pick<Role, 'code'>
}

/** Participant in maintenance, with working time. */
export interface MaintenanceParticipant extends RequestParticipant {
  requestId?: RequestId
  /** When the user joined, and for how many milliseconds he has worked. */
  involvementStartTimestamp?: number | null
  involvementDuration?: number | null
}

export interface Replacement {
  /** Missing in a new row. */
  component?: MaintenanceComponent | null
  quantity: number
}

/** Solution of a closed request. */
export interface RequestSolution {
  solutionStatus?: SolutionStatus | null
  solutionDescription?: string | null
  replacements?: Replacement[]
}

/** A request for assistance on an item. */
export interface Request extends RequestSolution {
  id: RequestId
  code: string
  title: string
  problemDescription?: string | null
  currentStatus: RequestStatus
  priority: Priority
  openingTime: number
  closureTime?: number | null
  /** Opened by the platform instead of a user. */
  automaticOpening?: boolean
  archived?: boolean
  /** Blocks the stage of the production order. */
  blocking?: boolean
  instanceStageId?: OrderStageId | null
  /** Whether the user is a participant, or may accept the request. */
  loggedUserInvolvement: boolean
  /** Missing if it was deleted. */
  item?: (Pick<Item, 'id' | 'name'> & Partial<Pick<Item, 'ownerGroup'>>) | null
  operators?: RequestParticipant[]
  chat?: { id: ChatId } | null
  closureUser?: (Pick<User, 'firstName' | 'surname'> & Partial<Pick<User, 'roles' | 'vrkRoles'>>) | null
  /** Category in maintenance. */
  malfunctionCategory?: RequestCategory | null
  maintenanceAssistances?: MaintenanceParticipant[]
  /** Category in production and production orders. */
  category?: RequestCategory | null
  assistances?: RequestParticipant[]
}

const normaliseParticipant = normaliser<RequestParticipant>({ user: { firstName: '', surname: '', imageId: null } })
export const normaliseRequest = normaliser<Request>(
  { code: '', title: '' },
  { operators: normaliseParticipant, assistances: normaliseParticipant, maintenanceAssistances: normaliseParticipant },
)

/** A new request. */
export type RequestDraft = Partial<Request>

export interface RequestFilter {
  /** True: only requests of the user. False: only others. */
  involved: boolean | null
  status: RequestStatus[]
  malfunctionCategory: RequestCategory[]
  categoryId: RequestCategory[]
  since?: Date | null
  until?: Date | null
  item?: { id: ItemId; name: string } | null
  code?: string | null
  priority?: Priority | null
}

/** A chat message, or a video call. */
export interface ChatMessage {
  id: ChatMessageId
  type: 'TEXT' | 'VIDEOCHAT'
  content?: string | null
  timestamp: number
  user: Omit<ParticipantUser, 'id'> & { roleCode?: RoleCode | null }
  videoChat?: VideoChat | null
}
export const normaliseMessage = normaliser<ChatMessage>({ user: { firstName: '', surname: '', imageId: null } })
