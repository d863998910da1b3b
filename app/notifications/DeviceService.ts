import { getAuthResourcePath } from '@/core/server/restUtils'
import { post } from '@/core/server/server'

/** Registers this phone's token for push messages. */
export const registration = (token: string) => post(getAuthResourcePath('devices'), { token })
