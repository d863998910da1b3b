import { getAuthResourcePath } from '@/core/server/restUtils'
import { get } from '@/core/server/server'

/** The notice of the open-source licences of the platform's components; its text is markup. */
export const getLicenses = () => get<{ text: string }>(getAuthResourcePath('licenses'))
