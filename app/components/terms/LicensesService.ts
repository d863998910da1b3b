import { getAuthResourcePath } from '@/core/restUtils'
import { get } from '@/core/server'

/** The notice of the open-source licences of the platform's components; its text is markup. */
export const getLicenses = () => get<{ text: string }>(getAuthResourcePath('licenses'))
