import { normaliser } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { get } from '@/core/server/server'

/** The user's account for the MQTT broker. */
export interface NotificationTopics {
  username: string
  password: string
  /** The program may only subscribe to those with `read`. */
  topics: { url: string; read: boolean }[]
}

const normaliseTopics = normaliser<NotificationTopics>({ username: '', password: '', topics: [] })

export const getTopics = () => get<NotificationTopics>(getResourcePath('topics')).then(normaliseTopics)
