import type { OrderStatus } from './orders/records'
import { vrkColors } from '@/core/constants'

interface OrderSign {
  icon: string
  /** Of a label, and of a whole card. */
  tone?: 'info' | 'good' | 'warn' | 'bad'
  color: string
}

const signs: Record<OrderStatus, OrderSign> = {
  INSTANTIATED: { icon: 'fa-play', color: vrkColors.info },
  ACTIVE: { icon: 'fa-thumbs-up', tone: 'info', color: vrkColors.inProgress },
  PAUSED: { icon: 'fa-pause', tone: 'warn', color: vrkColors.default },
  DEADLOCKED: { icon: 'fa-warning', tone: 'bad', color: vrkColors.warning },
  CONCLUDED: { icon: 'fa-check', tone: 'good', color: vrkColors.success },
}
const unknown: OrderSign = { icon: 'fa-question-circle', color: vrkColors.default }

/** How an order's state is told at a glance; its text key is the state itself. A server may know further ones. */
export const orderSign = (status: OrderStatus) => signs[status] ?? unknown
