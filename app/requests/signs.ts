/*
 * Maps the statuses and priorities of requests to icons, and statuses also to a CSS class and a
 * colour. `byCode` also receives a function that makes a neutral question mark sign.
 */
import type { Priority, RequestStatus } from './records'
import { byCode } from '@/core/byCode'

/** Icon, CSS class and colour for each status. */
export const statusSigns = byCode<RequestStatus, { icon: string; tone: string; color: string }>(
  {
    PENDING: { icon: 'fa-ellipsis-h', tone: 'warn', color: 'var(--warn)' },
    ACCEPTED: { icon: 'fa-thumbs-up', tone: 'info', color: 'var(--accent)' },
    CLOSED: { icon: 'fa-lock', tone: 'good', color: 'var(--good)' },
  },
  () => ({ icon: 'fa-question-circle', tone: '', color: 'var(--line-strong)' }),
)

/**
 * This is a plain record without a fallback, so a further priority needs its own entry here.
 */
export const prioritySigns: Record<Priority, string> = { HIGH: 'fa-arrow-up', MEDIUM: 'fa-equals', LOW: 'fa-arrow-down' }
