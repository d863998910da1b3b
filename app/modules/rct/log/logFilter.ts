import type { LogQuery } from '../AppletService'
import type { Applet } from '../records'
import type { Range } from '@/components/pickers/dateTimes'
import type { Item } from '@/items/records'

/** Contains whole records instead of ids, to show their names. */
export interface LogFilter extends Range {
  moduleCode: 'TEL'
  objectType: 'ITEM'
  applet?: Pick<Applet, 'id' | 'name'> | null
  items: Item[]
}

/** The period is only sent when it is complete. */
export const queryOf = ({ since, until, applet, items, ...rest }: LogFilter): LogQuery => ({
  ...rest,
  ...(since && until && { since: Number(new Date(since)), until: Number(new Date(until)) }),
  ...(applet && { appletId: applet.id }),
  itemId: items.map(({ id }) => id),
})
