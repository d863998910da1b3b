import { getAuthResourcePath } from '@/core/server/restUtils'
import { get } from '@/core/server/server'

/** Open-source licences of the platform's components; the text is HTML. */
export const getLicenses = () => get<{ text: string }>(getAuthResourcePath('licenses'))
