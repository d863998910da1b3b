import type { Group } from '@/core/organisation/records'
import type { PeriodType } from '@/core/dates/statsUtils'
import type { Item } from '@/items/records'
import type { OeeTargets } from '../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Whose targets they are: an item's, or else the group's. */
export interface Owner {
  item?: Pick<Item, 'id' | 'name'>
  group?: Pick<Group, 'name'>
}

/** The target of one owner for days, weeks or months, from now on or in a range of them. */
export const openView = (item: Owner['item'], group: Owner['group'], type: PeriodType) =>
  openDialog(() => import('./EditTargetDialog.vue'), { owner: { item, group }, type })

/** All that stands for an owner; without one they are chosen along with the targets. */
export const openGlobal = (item?: Owner['item'], group?: Owner['group'], targets?: OeeTargets) =>
  openDialog(() => import('./StandingTargetsDialog.vue'), { owner: { item, group }, targets })
