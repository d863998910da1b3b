import type { modules } from '@/core/constants'
import type { Id, UserVrkId } from '@/core/ids'
import type { User } from '@/core/organisation/records'
import { isRecord } from '@/core/storage'

export type ChatId = Id<'chat'>
export type VideoChatId = Id<'video chat'>

/** Modules with calls about requests. */
const callModules = ['maintenance', 'production', 'production-order'] as const satisfies (typeof modules)[keyof typeof modules][]
export type CallModule = (typeof callModules)[number]

export type CalledUser = Pick<User, 'vrkId' | 'firstName' | 'surname' | 'imageId'>
interface Participant {
  user: CalledUser
}

/** The properties of a request that a call uses. */
export interface CallRequest {
  chat?: { id: ChatId } | null
  operators?: Participant[]
  maintenanceAssistances?: Participant[]
  assistances?: Participant[]
}

export interface VideoCallInfo {
  /** True on the caller's side. */
  isCalling: boolean
  /** The other side. */
  userId: UserVrkId
  request: CallRequest
  moduleCode: CallModule
  /** Id in the log. The caller gets it with the log's answer. */
  videoChatId?: VideoChatId
}

export type VideoChatStatus = 'PENDING' | 'IN_PROGRESS' | 'DROPPED' | 'MISSED' | 'REJECTED' | 'CONCLUDED' | 'INTERRUPTED'

/** Log entry of a call, shown in the request's chat. */
export interface VideoChat {
  id: VideoChatId
  /** The called user. */
  recipient: Pick<User, 'firstName' | 'surname'>
  status: VideoChatStatus
  endTimestamp: number | null
}

/** Text keys of the outcomes; for a concluded call, its duration follows. */
export const videoChatTexts: Record<VideoChatStatus, string> = {
  PENDING: 'video_call_in_progress',
  IN_PROGRESS: 'video_call_in_progress',
  DROPPED: 'video_call_missed',
  MISSED: 'video_call_missed',
  REJECTED: 'video_call_rejected',
  CONCLUDED: 'video_call_concluded',
  INTERRUPTED: 'video_call_interrupted',
}

/** Messages between the two sides of a call, through the signalling server. */
export type CallSignal =
  | { type: 'call'; request: CallRequest; videoChatId: VideoChatId; moduleCode: CallModule }
  | { type: 'answer' | 'ignore' | 'busy' | 'end'; videoChatId?: VideoChatId }
  | { type: 'stopVideoCall'; videoChatId?: undefined }
  | { type: 'phonertc_handshake'; data: string; videoChatId?: VideoChatId }

const textIn = (record: Record<string, unknown>, field: string) => (typeof record[field] === 'string' ? record[field] : '')

/** The caller sends the request, so it has to be validated: invalid participants are left out. */
function readParticipants(list: unknown): Participant[] {
  return (Array.isArray(list) ? list : [])
    .filter(isRecord)
    .map(({ user }) => user)
    .filter(isRecord)
    .map(user => ({
      user: { ...(user as unknown as CalledUser), firstName: textIn(user, 'firstName'), surname: textIn(user, 'surname') },
    }))
}
const readRequest = (request: Record<string, unknown>): CallRequest => ({
  ...request,
  operators: readParticipants(request.operators),
  maintenanceAssistances: readParticipants(request.maintenanceAssistances),
  assistances: readParticipants(request.assistances),
})

const isId = (value: unknown): value is VideoChatId => typeof value === 'number' || typeof value === 'string'

/** Validates a received signal; undefined if it is invalid or of an unknown type. */
export function readSignal(value: unknown): CallSignal | undefined {
  if (!isRecord(value)) return undefined
  const { type, request, moduleCode, data } = value
  const videoChatId = isId(value.videoChatId) ? value.videoChatId : undefined
  switch (type) {
    case 'call': {
      const module = callModules.find(code => code === moduleCode)
      return module && videoChatId !== undefined && isRecord(request)
        ? { type, request: readRequest(request), videoChatId, moduleCode: module }
        : undefined
    }
    case 'answer':
    case 'ignore':
    case 'busy':
      return { type, videoChatId }
    case 'stopVideoCall':
      return { type }
    case 'phonertc_handshake':
      return typeof data === 'string' ? { type, data, videoChatId } : undefined
    default:
      return undefined
  }
}

/** The other user, as a participant of the request; undefined if he isn't one. */
export function otherUser({ request, moduleCode, userId }: VideoCallInfo): CalledUser | undefined {
  const assistances = moduleCode === 'maintenance' ? request.maintenanceAssistances : request.assistances
  return [...(request.operators ?? []), ...(assistances ?? [])].findLast(({ user }) => user.vrkId === userId)?.user
}
