import type { CallModule, ChatId } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { ChatMessage, ChatMessageId, Request, RequestDraft, RequestId, RequestSolution } from './records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, given, type PageQuery, post, postFor, putFor, saveFor } from '@/core/server/server'
import { normaliseMessage, normaliseRequest } from './records'

/** The requests of one module, on its own service. */
export function requestsOf(module: CallModule) {
  const path = (rest = '') => getModuleResourcePath(module, `requests${rest}`)
  return {
    getRequests: (page?: PageQuery, filter?: object) => getPage<Request>(path(), page, filter).then(eachRow(normaliseRequest)),
    getRequestById: (id: RequestId, roleCode?: RoleCode | null) =>
      get<Request>(path('/:id'), { id, ...given({ roleCode }) }).then(normaliseRequest),
    saveRequest: (draft: RequestDraft) => saveFor<Request>(path(), draft).then(normaliseRequest),
    acceptRequest: (id: RequestId) => postFor<Request>(path('/:id/acceptance'), undefined, { id }).then(normaliseRequest),
    completeRequest: (id: RequestId, solution: RequestSolution) =>
      postFor<Request>(path('/:id/closure'), solution, { id }).then(normaliseRequest),
    /** The address is that of the whole request; without a title it takes how it ended. */
    editClosureRequest: (id: RequestId, solution: RequestSolution) =>
      putFor<Request>(path('/:id'), solution, { id }).then(normaliseRequest),
    /** In the user's own role. */
    userJoin: (id: RequestId) => post(path('/:id/join'), undefined, { id }),
    askManagerInvolvement: (id: RequestId) => post(path('/:id/managerInvolvement'), undefined, { id }),
  }
}
export type RequestClient = Omit<ReturnType<typeof requestsOf>, 'userJoin'> & {
  userJoin: (id: RequestId, roleCode: RoleCode | null) => Promise<void>
}

export function chatsOf(service: string) {
  const messages = () => getModuleResourcePath(service, 'chats/:id/messages')
  return {
    /** The newest come first. */
    getMessages: (id: ChatId, page: PageQuery) => getPage<ChatMessage>(messages(), page, {}, { id }).then(eachRow(normaliseMessage)),
    /** The server counts a chat as read up to a message that was asked for. */
    getMessage: (id: ChatMessageId) => get<ChatMessage>(getModuleResourcePath(service, 'messages/:id'), { id }).then(normaliseMessage),
    /** The chat repeats it until the server has it. */
    sendMessage: (id: ChatId, content: string, roleCode?: RoleCode | null) =>
      postFor<ChatMessage>(messages(), { content }, { id, ...given({ roleCode }) }, { mayGiveUp: true }).then(normaliseMessage),
  }
}
export type ChatClient = ReturnType<typeof chatsOf>

/** The chats of production and of its orders. */
export const ChatService = chatsOf('request')
