import type { ItemId } from '@/core/ids'
import type { OeeTargets } from '../records'
import { onScopeDispose, shallowRef } from 'vue'
import { askCurrent, whileShown } from '@/core/server/upToDate'
import { limitConcurrency } from '@/items/trees/limitConcurrency'
import { getCurrentTarget } from '../PrdStatisticsService'

/**
 * Loads and caches the current targets of items when their rows become visible.
 * The id is missing for those of the group.
 */
export function useTargets() {
  const cached = new Map<ItemId | undefined, OeeTargets>()
  /** Increased when many targets were changed at once, to reload them. */
  const version = shallowRef(0)
  const queue = limitConcurrency(6)
  onScopeDispose(queue.stop)
  whileShown({ refresh: () => cached.clear() })

  async function ask(id?: ItemId) {
    const targets = await askCurrent(() => queue.run(() => getCurrentTarget(id)))
    cached.set(id, targets)
    return targets
  }

  function forget() {
    cached.clear()
    version.value++
  }

  return { cached, version, ask, forget }
}
export type Targets = ReturnType<typeof useTargets>
