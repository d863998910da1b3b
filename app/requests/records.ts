import type { ChatId, VideoChat } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { Id, ItemId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import type { Role } from '@/core/records'
import type { Item } from '@/items/records'
import { normaliser } from '@/core/server/normalise'

export type RequestId = Id<'request'>
/** The same as production's, which lies above. */
export type OrderStageId = Id<'stage of a production'>
export type ChatMessageId = Id<'chat message'>

export type RequestStatus = 'PENDING' | 'ACCEPTED' | 'CLOSED'
export type Priority = 'LOW' | 'MEDIUM' | 'HIGH'
export type SolutionStatus = 'SOLVED' | 'UNSOLVED'

/** A word that people choose or add; one that was just typed has no identifier. */
export interface Described<Kind extends string> {
  id: Id<Kind> | null
  description: string
}
export type RequestCategory = Described<'request category'>
export type MaintenanceComponent = Described<'component'>

export type ParticipantUser = Pick<User, 'id' | 'vrkId' | 'firstName' | 'surname' | 'imageId'>

export interface RequestParticipant {
  user: ParticipantUser
  /** Those who opened the request come without one. */
  role?: Pick<Role, 'code'>
}

/** Of maintenance, where the time counts that each of them works. */
export interface MaintenanceParticipant extends RequestParticipant {
  requestId?: RequestId
  /** When he came in, and for how many milliseconds he has worked once that is known. */
  involvementStartTimestamp?: number | null
  involvementDuration?: number | null
}

export interface Replacement {
  /** Missing in a row that was just added. */
  component?: MaintenanceComponent | null
  quantity: number
}

/** How a request ends. */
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
  /** Opened by the platform, not by a person. */
  automaticOpening?: boolean
  archived?: boolean
  /** Holds up the stage of the production order that it belongs to. */
  blocking?: boolean
  instanceStageId?: OrderStageId | null
  /** Whether the logged user takes part, or may take it in charge. */
  loggedUserInvolvement: boolean
  /** Missing once it was deleted. */
  item?: (Pick<Item, 'id' | 'name'> & Partial<Pick<Item, 'ownerGroup'>>) | null
  operators?: RequestParticipant[]
  chat?: { id: ChatId } | null
  closureUser?: (Pick<User, 'firstName' | 'surname'> & Partial<Pick<User, 'roles' | 'vrkRoles'>>) | null
  /** Of maintenance. */
  malfunctionCategory?: RequestCategory | null
  maintenanceAssistances?: MaintenanceParticipant[]
  /** Of production and of its orders. */
  category?: RequestCategory | null
  assistances?: RequestParticipant[]
}

const normaliseParticipant = normaliser<RequestParticipant>({ user: { firstName: '', surname: '', imageId: null } })
export const normaliseRequest = normaliser<Request>(
  { code: '', title: '' },
  { operators: normaliseParticipant, assistances: normaliseParticipant, maintenanceAssistances: normaliseParticipant },
)

/** What is known of a request that is being opened. */
export type RequestDraft = Partial<Request>

export interface RequestFilter {
  /** True asks for those in which the user takes part, false for the others. */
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

/** What somebody has written in a chat, or a call that he has made. */
export interface ChatMessage {
  id: ChatMessageId
  type: 'TEXT' | 'VIDEOCHAT'
  content?: string | null
  timestamp: number
  user: Omit<ParticipantUser, 'id'> & { roleCode?: RoleCode | null }
  videoChat?: VideoChat | null
}
export const normaliseMessage = normaliser<ChatMessage>({ user: { firstName: '', surname: '', imageId: null } })
