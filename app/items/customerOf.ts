import type { GroupVrkId } from '@/core/ids'
import type { Item } from './records'
import { getOwnGroupInfo, sameGroup } from '@/core/organisation/GroupService'

/** Id of the customer who owns an item; undefined for items of the user's own group. */
export async function customerOf({ ownerGroup }: Pick<Item, 'ownerGroup'>): Promise<GroupVrkId | undefined> {
  return !ownerGroup || sameGroup(await getOwnGroupInfo(), ownerGroup.id) ? undefined : ownerGroup.vrkId
}
