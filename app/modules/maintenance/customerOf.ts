import type { PlannedActivity } from './records'
import { holds } from '@/core/session/permissions'

/** Whose machine it is, where the own company works for others; nothing for an item of its own. */
export function customerOf({ request }: PlannedActivity): string | undefined {
  const owner = request.item?.ownerGroup
  return owner?.supplier && holds('SERVICE-SUPPLIER') ? owner.name : undefined
}
