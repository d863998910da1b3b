import type { ItemId } from '@/core/ids'
import type { OeeTargets } from '../records'
import { onScopeDispose, shallowRef } from 'vue'
import { answeredWrites, whileShown } from '@/core/server/upToDate'
import { limitConcurrency } from '@/items/trees/limitConcurrency'
import { getCurrentTarget } from '../PrdStatisticsService'

/**
 * The standing targets of many items, asked for when their rows come into sight, and kept for when they come again; those of the
 * group have no item.
 */
export function useTargets() {
  const kept = new Map<ItemId | undefined, OeeTargets>()
  /** Changes when many targets have been set at once. */
  const version = shallowRef(0)
  const queue = limitConcurrency(6)
  onScopeDispose(queue.stop)
  whileShown({ refresh: () => kept.clear() })

  async function ask(id?: ItemId) {
    const before = answeredWrites()
    const targets = await queue.run(() => getCurrentTarget(id))
    if (before === answeredWrites()) kept.set(id, targets)
    return targets
  }

  function forget() {
    kept.clear()
    version.value++
  }

  return { kept, version, ask, forget }
}
export type Targets = ReturnType<typeof useTargets>
