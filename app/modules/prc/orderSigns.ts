import type { OrderStatus } from './orders/records'

/** How an order's state is told at a glance; its text key is the state itself. */
export const orderSigns: Record<OrderStatus, { icon: string, tone?: 'info' | 'good' | 'warn' | 'bad' }> = {
  INSTANTIATED: { icon: 'fa-play' },
  ACTIVE: { icon: 'fa-thumbs-up', tone: 'info' },
  PAUSED: { icon: 'fa-pause', tone: 'warn' },
  DEADLOCKED: { icon: 'fa-warning', tone: 'bad' },
  CONCLUDED: { icon: 'fa-check', tone: 'good' },
}
