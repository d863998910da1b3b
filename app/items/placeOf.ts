import type { Item } from './records'
import { holds } from '@/core/session/permissions'
import { lineageOf } from './lineage'

/** Where an item stands, and with which customer: machines in several places have the same name. */
export function placeOf({ parent, ownerGroup }: Partial<Pick<Item, 'parent' | 'ownerGroup'>>) {
  const path = lineageOf(parent).map(({ name }) => name)
  return [path.join(' / '), ownerGroup?.supplier && holds('SERVICE-SUPPLIER') && ownerGroup.name].filter(Boolean).join(' · ')
}
