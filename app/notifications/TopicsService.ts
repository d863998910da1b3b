import { normaliser } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { get } from '@/core/server/server'

/** The user's account on the broker. */
export interface NotificationTopics {
  username: string
  password: string
  /** Only those marked `read` are for this program. */
  topics: { url: string; read: boolean }[]
}

const normaliseTopics = normaliser<NotificationTopics>({ username: '', password: '', topics: [] })

export const getTopics = () => get<NotificationTopics>(getResourcePath('topics')).then(normaliseTopics)
