import { liveRecord } from '@/notifications/liveRecord'
import { getLineById, getLineShortInfoById } from '../ProductionService'
import { concernsLine } from './lineNotices'

/** A line with all of what runs on it, for its page. */
export const useLine = liveRecord({ ask: getLineById, concerns: concernsLine })

/** As much of it as cards show, on the lines page and in tabs alike. */
export const useShortLine = liveRecord({ ask: getLineShortInfoById, concerns: concernsLine })
