import type { ItemId, SkuId } from '@/core/ids'
import type { Group } from '@/core/organisation/records'

/** Contains either an item or a SKU. */
interface Meaning {
  item?: ItemId
  sku?: SkuId
}

/** Reads the text of a printed QR code; undefined for codes of other groups or systems. */
export function readCode(text: string, { vrkId, supplier }: Pick<Group, 'vrkId' | 'supplier'>): Meaning | undefined {
  const [system, groupId, first = '', second = ''] = text.split('-')
  // The codes of a group with a supplier contain the supplier's id.
  if (system !== 'vorkanta' || groupId !== String((supplier ?? { vrkId }).vrkId)) return undefined
  const isSku = first === 'sku'
  const id = isSku ? second : first
  if (!/\w/.test(id)) return undefined
  return isSku ? { sku: id as SkuId } : { item: id as ItemId }
}
