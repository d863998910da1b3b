import type { Request } from '@/requests/records'

/** Whether the request prevents the stage from being ended. */
export const isBlocking = ({ blocking, currentStatus }: Pick<Request, 'blocking' | 'currentStatus'>) =>
  Boolean(blocking) && currentStatus !== 'CLOSED'
