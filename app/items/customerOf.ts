import type { GroupVrkId } from '@/core/ids'
import type { Item } from './records'
import { getOwnGroupInfo, sameGroup } from '@/core/organisation/GroupService'

/** The customer whose item this is; nothing for an own one. Waits for the own group. */
export async function customerOf({ ownerGroup }: Pick<Item, 'ownerGroup'>): Promise<GroupVrkId | undefined> {
  return !ownerGroup || sameGroup(await getOwnGroupInfo(), ownerGroup.id) ? undefined : ownerGroup.vrkId
}
