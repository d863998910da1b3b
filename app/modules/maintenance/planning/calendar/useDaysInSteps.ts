import { computed, nextTick, onScopeDispose, shallowRef } from 'vue'
import { whenIdle } from '@/core/views/starting'

/** So many days fill a window, and so many are added at a time. */
const step = 6

interface Steps<Day> {
  days: () => Day[]
  /** Where one begins to read. */
  first: (days: Day[]) => number
  /** The element of a drawn day, counted from the first one drawn. */
  elementAt: (index: number) => Element | null | undefined
}

/**
 * The days of a month to draw: at first those that one sees, and then, whenever the browser is idle, the ones below and
 * the ones above. What one looks at stays where it is.
 */
export function useDaysInSteps<Day>({ days, first, elementAt }: Steps<Day>) {
  const from = shallowRef(0)
  const to = shallowRef(0)
  let isLeft = false
  onScopeDispose(() => (isLeft = true))

  async function addAbove() {
    const before = elementAt(0)
    const top = before?.getBoundingClientRect().top ?? 0
    from.value = Math.max(0, from.value - step)
    await nextTick()
    if (before?.isConnected) scrollBy({ top: before.getBoundingClientRect().top - top, behavior: 'instant' })
  }

  async function draw() {
    from.value = first(days())
    to.value = from.value + step
    while (from.value > 0 || to.value < days().length) {
      await whenIdle()
      if (isLeft) return
      if (to.value < days().length) to.value += step
      else await addAbove()
    }
    to.value = Infinity
  }

  return { drawn: computed(() => days().slice(from.value, to.value)), drawing: draw() }
}
