import type { ItemId, SkuId } from '@/core/ids'
import type { Group } from '@/core/organisation/records'

/** One of the two. */
interface Meaning {
  item?: ItemId
  sku?: SkuId
}

/** What a printed QR code stands for; nothing for a code of another group or system. */
export function readCode(text: string, { vrkId, supplier }: Pick<Group, 'vrkId' | 'supplier'>): Meaning | undefined {
  const [system, groupId, first = '', second = ''] = text.split('-')
  // A group that is served by another one gets its codes from there.
  if (system !== 'vorkanta' || groupId !== String((supplier ?? { vrkId }).vrkId)) return undefined
  const isSku = first === 'sku'
  const id = isSku ? second : first
  if (!/\w/.test(id)) return undefined
  return isSku ? { sku: id as SkuId } : { item: id as ItemId }
}
