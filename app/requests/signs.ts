import type { Priority, RequestStatus } from './records'

/** The icon of each state, and the colour of its label. */
export const statusSigns: Record<RequestStatus, { icon: string, tone: string }> = {
  PENDING: { icon: 'fa-ellipsis-h', tone: 'warn' },
  ACCEPTED: { icon: 'fa-thumbs-up', tone: 'info' },
  CLOSED: { icon: 'fa-lock', tone: 'good' },
}

export const prioritySigns: Record<Priority, string> = { HIGH: 'fa-arrow-up', MEDIUM: 'fa-equals', LOW: 'fa-arrow-down' }
