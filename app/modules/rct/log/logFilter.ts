import type { LogQuery } from '../AppletService'
import type { Applet } from '../records'
import type { Range } from '@/components/pickers/dateTimes'
import type { Item } from '@/items/records'

/** Holds whole records, to show them again. */
export interface LogFilter extends Range {
  moduleCode: 'TEL'
  objectType: 'ITEM'
  applet?: Pick<Applet, 'id' | 'name'> | null
  items: Item[]
}

/** A period counts once both its ends are known. */
export const queryOf = ({ since, until, applet, items, ...rest }: LogFilter): LogQuery => ({
  ...rest,
  ...(since && until && { since: Number(new Date(since)), until: Number(new Date(until)) }),
  ...(applet && { appletId: applet.id }),
  itemId: items.map(({ id }) => id),
})
