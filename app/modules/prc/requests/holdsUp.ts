import type { Request } from '@/requests/records'

/** Whether a stage can't end because of it. */
export const holdsUp = ({ blocking, currentStatus }: Pick<Request, 'blocking' | 'currentStatus'>) =>
  Boolean(blocking) && currentStatus !== 'CLOSED'
