import type { Group } from '@/core/organisation/records'
import type { PeriodType } from '@/core/dates/statsUtils'
import type { Item } from '@/items/records'
import type { OeeTargets } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** The item, or else the group, that the targets belong to. */
export interface Owner {
  item?: Pick<Item, 'id' | 'name'>
  group?: Pick<Group, 'name'>
}

/** Edits one target (daily, weekly or monthly), from now on or for a range of periods. */
export const openView = (item: Owner['item'], group: Owner['group'], type: PeriodType) =>
  openDialog(() => import('./EditTargetDialog.vue'), { owner: { item, group }, type })

/** Edits the current targets of an owner. Without an owner the user selects several. */
export const openGlobal = (item?: Owner['item'], group?: Owner['group'], targets?: OeeTargets) =>
  openDialog(() => import('./CurrentTargetsDialog.vue'), { owner: { item, group }, targets })
