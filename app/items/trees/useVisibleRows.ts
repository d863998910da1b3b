import type { ObjectDirective, ShallowRef } from 'vue'
import { computed, onBeforeUnmount, onMounted, shallowRef, triggerRef } from 'vue'

/** Drawn beyond the edges, so that a quick scroll doesn't outrun them. */
const margin = 160

function scrollerOf({ parentElement: parent }: HTMLElement): HTMLElement {
  if (!parent || parent === document.body) return document.documentElement
  return /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollerOf(parent)
}

/** In the page, whatever is scrolled or animated. */
const topOf = (element: Element | null): number => (element instanceof HTMLElement ? element.offsetTop + topOf(element.offsetParent) : 0)

/**
 * Which of many rows are drawn, and where: those in sight, whatever scrolls them. A row may be of any height;
 * until it has been drawn it counts as high as most.
 */
export function useVisibleRows<Row extends { key: string }>(box: Readonly<ShallowRef<HTMLElement | null>>, rows: () => readonly Row[]) {
  const usual = shallowRef(40)
  /** Of the rows that aren't as high as usual. */
  const unusual = shallowRef(new Map<string, number>())
  const heightOf = ({ key }: Row) => unusual.value.get(key) ?? usual.value

  /** The top of each row, and at the end the height of all. */
  const tops = computed(() => {
    const all = rows()
    const found = new Float64Array(all.length + 1)
    for (let index = 0; index < all.length; index++) found[index + 1] = found[index]! + heightOf(all[index]!)
    return found
  })
  const height = computed(() => tops.value.at(-1)!)

  const sight = shallowRef({ from: 0, to: 0 })
  let scroller: HTMLElement | undefined
  function look() {
    // Behind a dialog an iPhone's page stands still, while its scroll position reads 0.
    if (!box.value || !scroller || scroller.matches('.q-document--pin-body')) return
    const from = scroller.scrollTop + topOf(scroller) - topOf(box.value)
    sight.value = { from, to: from + scroller.clientHeight }
  }

  /** The row that is drawn at some height. */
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
    const { from, to } = sight.value
    const now = to > from ? { from: indexAt(from - margin), to: indexAt(to + margin) + 1 } : { from: 0, to: 0 }
    return former?.from === now.from && former.to === now.to ? former : now
  })

  /** Where a row above turns out higher than it counted, those in sight keep their place. */
  const observer = new ResizeObserver(entries => {
    const sizes = entries
      .map(({ target }) => target as HTMLElement)
      .filter(row => row.offsetHeight)
      .map(row => ({ key: row.dataset.key!, height: row.offsetHeight }))
    if (sizes.every(({ key, height }) => (unusual.value.get(key) ?? usual.value) === height)) return
    const first = indexAt(sight.value.from)
    const top = tops.value[first]!
    if (!unusual.value.size) usual.value = Math.min(...sizes.map(({ height }) => height))
    for (const { key, height } of sizes) unusual.value.set(key, height)
    triggerRef(unusual)
    if (sight.value.from > 0) scroller?.scrollBy(0, tops.value[first]! - top)
  })
  const vMeasured: ObjectDirective<HTMLElement> = {
    mounted: element => observer.observe(element),
    unmounted: element => observer.unobserve(element),
  }

  const surroundings = new ResizeObserver(look)
  onMounted(() => {
    scroller = scrollerOf(box.value!)
    surroundings.observe(scroller)
    document.addEventListener('scroll', look, { capture: true, passive: true })
    look()
  })
  onBeforeUnmount(() => {
    observer.disconnect()
    surroundings.disconnect()
    document.removeEventListener('scroll', look, { capture: true })
  })

  return { tops, height, span, vMeasured }
}
