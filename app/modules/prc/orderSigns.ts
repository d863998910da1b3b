import type { OrderStatus } from './orders/records'
import { byCode } from '@/core/byCode'
import { vrkColors } from '@/core/constants'

interface OrderSign {
  icon: string
  /** Colour of labels and cards. */
  tone?: 'info' | 'good' | 'warn' | 'bad'
  color: string
}

/** Icon and colours for the status of an order. The status itself is the text key. */
export const orderSigns = byCode<OrderStatus, OrderSign>(
  {
    INSTANTIATED: { icon: 'fa-play', color: vrkColors.info },
    ACTIVE: { icon: 'fa-thumbs-up', tone: 'info', color: vrkColors.inProgress },
    PAUSED: { icon: 'fa-pause', tone: 'warn', color: vrkColors.default },
    DEADLOCKED: { icon: 'fa-warning', tone: 'bad', color: vrkColors.warning },
    CONCLUDED: { icon: 'fa-check', tone: 'good', color: vrkColors.success },
  },
  () => ({ icon: 'fa-question-circle', color: vrkColors.default }),
)
