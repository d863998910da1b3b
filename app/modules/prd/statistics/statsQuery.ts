import type { Id, ItemId, SkuId, UserVrkId } from '@/core/ids'

interface Choices {
  /** The user's group, or empty. */
  group?: unknown
  items?: readonly { id: ItemId }[]
  users?: readonly { vrkId: UserVrkId }[]
  families?: readonly { id: Id<'sku family'> | null }[]
  skus?: readonly { id: SkuId }[]
}

/** Converts the filter's records to the ids that the server expects. */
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
