import { getAuthResourcePath } from '@/core/server/restUtils'
import { post } from '@/core/server/server'

/** Tells the server where to send this phone's push messages. */
export const registration = (token: string) => post(getAuthResourcePath('devices'), { token })
