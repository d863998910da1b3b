import type { ItemId } from '@/core/ids'
import type { OeeTargets } from '../records'
import { onScopeDispose, shallowReactive } from 'vue'
import { reported } from '@/core/server/server'
import { atMost } from '@/items/trees/atMost'
import { getCurrentTarget } from '../PrdStatisticsService'

/** The standing targets of many items, asked for when their rows come into sight and then kept; those of the group have no item. */
export function useTargets() {
  /** Null after a failure. */
  const known = shallowReactive(new Map<ItemId | undefined, OeeTargets | null>())
  const asked = new Set<ItemId | undefined>()
  const queue = atMost(6)
  onScopeDispose(queue.stop)

  async function ask(id?: ItemId) {
    if (asked.has(id)) return
    asked.add(id)
    known.delete(id)
    try {
      known.set(id, await queue.run(() => getCurrentTarget(id)))
    } catch (error) {
      asked.delete(id)
      known.set(id, null)
      reported(error)
    }
  }

  function forget() {
    asked.clear()
    known.clear()
  }

  return { known, ask, forget }
}
export type Targets = ReturnType<typeof useTargets>
