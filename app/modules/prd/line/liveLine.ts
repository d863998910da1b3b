import { liveRecord } from '@/notifications/liveRecord'
import { getLineById } from '../ProductionService'
import { concernsLine } from './lineNotices'

/** A line with what runs on it, for cards, pages and tabs alike. */
export const useLine = liveRecord({ ask: getLineById, concerns: concernsLine })
