import type { UserVrkId } from '@/core/ids'
import type { Outcome } from './callStateMachine'
import type { ChatId, VideoChat, VideoChatId } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { postFor, put } from '@/core/server/server'

type Report = (id: VideoChatId) => Promise<unknown>

/** The server's log of the calls about a request. Both sides report to it. */
export interface VideoChatLog extends Record<Outcome | 'anomaly', Report> {
  started: (chatId: ChatId | null, userId: UserVrkId) => Promise<VideoChat>
}

function logOf(service: string): VideoChatLog {
  /** Quiet, since a failed log entry doesn't affect the call. */
  const report =
    (step: string): Report =>
    id =>
      put(getModuleResourcePath(service, `videoChats/:id/${step}`), undefined, { id }, { quiet: true, mayGiveUp: true, outlivesPage: true })
  return {
    started: (chatId, userId) => postFor(getModuleResourcePath(service, 'videoChats'), { chatId, userId }),
    answered: report('answer'),
    rejected: report('rejection'),
    dropped: report('drop'),
    busy: report('busy'),
    unavailable: report('unavailability'),
    ended: report('end'),
    anomaly: report('anomaly'),
  }
}

export const MntVideoChatService = logOf(modules.maintenance)
/** For requests of production and of production orders. */
export const VideoChatService = logOf('request')
