import type { CallModule, ChatId } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { ChatMessage, ChatMessageId, Request, RequestDraft, RequestId, RequestSolution } from './records'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, given, type PageQuery, post, postFor, putFor, saveFor } from '@/core/server/server'
import { normaliseMessage, normaliseRequest } from './records'

/** API client for the requests of a module. */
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
    /** Same endpoint as for editing a request; without a title, the server changes only the solution. */
    editClosureRequest: (id: RequestId, solution: RequestSolution) =>
      putFor<Request>(path('/:id'), solution, { id }).then(normaliseRequest),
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
    /** Sorted from newest to oldest. */
    getMessages: (id: ChatId, page: PageQuery) => getPage<ChatMessage>(messages(), page, {}, { id }).then(eachRow(normaliseMessage)),
    /** Also marks all messages up to this one as read. */
    getMessage: (id: ChatMessageId) => get<ChatMessage>(getModuleResourcePath(service, 'messages/:id'), { id }).then(normaliseMessage),
    /** Times out without a response, since the outbox retries. */
    sendMessage: (id: ChatId, content: string, roleCode?: RoleCode | null) =>
      postFor<ChatMessage>(messages(), { content }, { id, ...given({ roleCode }) }, { mayGiveUp: true }).then(normaliseMessage),
  }
}
export type ChatClient = ReturnType<typeof chatsOf>

/** For requests of production and production orders. */
export const ChatService = chatsOf('request')
