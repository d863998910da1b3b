import { computed, nextTick, onScopeDispose, shallowRef } from 'vue'
import { whenIdle } from '@/core/views/starting'

/** Number of days rendered at a time; enough to fill the window. */
const step = 6

interface LazyDaysOptions<Day> {
  days: () => Day[]
  /** Index of the day to start with. */
  first: (days: Day[]) => number
  /** Element of a rendered day. */
  elementAt: (index: number) => Element | null | undefined
}

/**
 * Renders a long list of days lazily: first the visible ones, then those below and above whenever the browser is idle.
 * Corrects the scroll position when days are added above.
 */
export function useLazyDays<Day>({ days, first, elementAt }: LazyDaysOptions<Day>) {
  const from = shallowRef(0)
  const to = shallowRef(0)
  let isUnmounted = false
  onScopeDispose(() => (isUnmounted = true))

  async function addAbove() {
    const before = elementAt(0)
    const top = before?.getBoundingClientRect().top ?? 0
    from.value = Math.max(0, from.value - step)
    await nextTick()
    if (before?.isConnected) scrollBy({ top: before.getBoundingClientRect().top - top, behavior: 'instant' })
  }

  async function render() {
    from.value = first(days())
    to.value = from.value + step
    while (from.value > 0 || to.value < days().length) {
      await whenIdle()
      if (isUnmounted) return
      if (to.value < days().length) to.value += step
      else await addAbove()
    }
    to.value = Infinity
  }

  return { renderedDays: computed(() => days().slice(from.value, to.value)), rendering: render() }
}
