import type { PlannedActivity } from './records'
import { holds } from '@/core/session/permissions'

/** Name of the customer who owns the item; undefined for an item of the user's own company. */
export function customerOf({ request }: PlannedActivity): string | undefined {
  const owner = request.item?.ownerGroup
  return owner?.supplier && holds('SERVICE-SUPPLIER') ? owner.name : undefined
}
