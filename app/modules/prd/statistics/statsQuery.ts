import type { Id, ItemId, SkuId, UserVrkId } from '@/core/ids'

interface Choices {
  /** The user's own, or none. */
  group?: unknown
  items?: readonly { id: ItemId }[]
  users?: readonly { vrkId: UserVrkId }[]
  families?: readonly { id: Id<'sku family'> | null }[]
  skus?: readonly { id: SkuId }[]
}

/** The filter of the statistics as the server takes it: identifiers in place of records. */
export function getConvertedStatsFilter<Filter extends Choices>({
  group,
  items = [],
  users = [],
  families = [],
  skus = [],
  ...rest
}: Filter) {
  const chosen = {
    itemId: items.map(({ id }) => id),
    userId: users.map(({ vrkId }) => vrkId),
    skuFamilyId: families.map(({ id }) => id),
    skuId: skus.map(({ id }) => id),
  }
  return {
    ...rest,
    group: Array.isArray(group) ? group.length === 1 : group === 1 || group === true,
    ...Object.fromEntries(Object.entries(chosen).filter(([, ids]) => ids.length)),
  }
}
