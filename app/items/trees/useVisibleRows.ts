import type { ObjectDirective, ShallowRef } from 'vue'
import { computed, onBeforeUnmount, onMounted, shallowRef, triggerRef } from 'vue'

/** Additional height in pixels that is rendered above and below, for fast scrolling. */
const margin = 160

function scrollerOf({ parentElement: parent }: HTMLElement): HTMLElement {
  if (!parent || parent === document.body) return document.documentElement
  return /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent)
}

/** Offset from the top of the page, independent of scrolling and transforms. */
const topOf = (element: Element | null): number => (element instanceof HTMLElement ? element.offsetTop + topOf(element.offsetParent) : 0)

/**
 * Virtual scrolling: calculates which rows of a long list are visible, and their positions. Rows can have different
 * heights; until a row is rendered, the default height is assumed.
 */
export function useVisibleRows<Row extends { key: string }>(box: Readonly<ShallowRef<HTMLElement | null>>, rows: () => readonly Row[]) {
  const defaultHeight = shallowRef(40)
  /** Heights of rows that differ from the default. */
  const otherHeights = shallowRef(new Map<string, number>())
  const heightOf = ({ key }: Row) => otherHeights.value.get(key) ?? defaultHeight.value

  /** Offset of each row, followed by the total height. */
  const tops = computed(() => {
    const all = rows()
    const found = new Float64Array(all.length + 1)
    for (let index = 0; index < all.length; index++) found[index + 1] = found[index]! + heightOf(all[index]!)
    return found
  })
  const height = computed(() => tops.value.at(-1)!)

  const visibleRange = shallowRef({ from: 0, to: 0 })
  let scroller: HTMLElement | undefined
  function updateVisibleRange() {
    // On an iPhone, Quasar fixes the page behind a dialog, and its scroll position is 0.
    if (!box.value || !scroller || scroller.matches('.q-document--pin-body')) return
    const from = scroller.scrollTop + topOf(scroller) - topOf(box.value)
    visibleRange.value = { from, to: from + scroller.clientHeight }
  }

  /** Index of the row at an offset (binary search). */
  function indexAt(wanted: number) {
    let low = 0
    let high = rows().length
    while (low < high) {
      const middle = (low + high) >> 1
      if (tops.value[middle + 1]! > wanted) high = middle
      else low = middle + 1
    }
    return low
  }

  const span = computed<{ from: number; to: number }>(former => {
    const { from, to } = visibleRange.value
    const now = to > from ? { from: indexAt(from - margin), to: indexAt(to + margin) + 1 } : { from: 0, to: 0 }
    return former?.from === now.from && former.to === now.to ? former : now
  })

  /** Measures rendered rows, and corrects the scroll position so that visible rows don't move. */
  const observer = new ResizeObserver(entries => {
    const sizes = entries
      .map(({ target }) => target as HTMLElement)
      .filter(row => row.offsetHeight)
      .map(row => ({ key: row.dataset.key!, height: row.offsetHeight }))
    if (sizes.every(({ key, height }) => (otherHeights.value.get(key) ?? defaultHeight.value) === height)) return
    const first = indexAt(visibleRange.value.from)
    const top = tops.value[first]!
    if (!otherHeights.value.size) defaultHeight.value = Math.min(...sizes.map(({ height }) => height))
    for (const { key, height } of sizes) otherHeights.value.set(key, height)
    triggerRef(otherHeights)
    if (visibleRange.value.from > 0) scroller?.scrollBy(0, tops.value[first]! - top)
  })
  const vMeasured: ObjectDirective<HTMLElement> = {
    mounted: element => observer.observe(element),
    unmounted: element => observer.unobserve(element),
  }

  const surroundings = new ResizeObserver(updateVisibleRange)
  onMounted(() => {
    scroller = scrollerOf(box.value!)
    surroundings.observe(scroller)
    document.addEventListener('scroll', updateVisibleRange, { capture: true, passive: true })
    updateVisibleRange()
  })
  onBeforeUnmount(() => {
    observer.disconnect()
    surroundings.disconnect()
    document.removeEventListener('scroll', updateVisibleRange, { capture: true })
  })

  return { tops, height, span, vMeasured }
}
