import { liveRecord } from '@/notifications/liveRecord'
import { getActivityById } from './PrcActivitiesService'
import { getOrder, getOrderShortInfoById, getSubProduction } from './ProductionOrderService'
import { concernsActivity, concernsOrder, concernsSubProduction } from './workNotices'

/** An order with all of its parts, for its page. */
export const useOrder = liveRecord({ ask: getOrder, concerns: concernsOrder, isLive: ({ status }) => status !== 'CONCLUDED' })

/** As much of it as cards show, wherever they stand. */
export const useShortOrder = liveRecord({ ask: getOrderShortInfoById, concerns: concernsOrder })

export const useSubProduction = liveRecord({ ask: getSubProduction, concerns: concernsSubProduction, isLive: ({ endTime }) => !endTime })

export const useActivity = liveRecord({ ask: getActivityById, concerns: concernsActivity, isLive: ({ stage }) => !stage.endTime })
