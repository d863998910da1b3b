import { computed, nextTick, type ShallowRef, shallowRef, watch } from 'vue'
import { soon } from '../views/starting'

const step = 6
/** Here the first rows may fill the window; to ask a wide one whether they do costs more than to draw them all. */
const isPhone = () => innerWidth < 600

/** How many rows filled the window when a list was shown before. */
const fitting = new Map<string, number>()

/**
 * The rows to draw. Those that fill the window come at once, and the others as soon as the browser is idle: a page change
 * costs one screen. Before it is known how many these are, a phone tries a few.
 */
export function useRowsInSteps<Row>(rows: () => Row[] | undefined, box: Readonly<ShallowRef<HTMLElement | null>>, kind: () => string) {
  const count = shallowRef(Infinity)

  const isFull = () => box.value !== null && box.value.getBoundingClientRect().bottom > innerHeight

  async function remember(all: Row[]) {
    await soon()
    const { top, height } = box.value?.getBoundingClientRect() ?? { top: 0, height: 0 }
    if (height && count.value >= all.length) fitting.set(kind(), Math.ceil(all.length * (innerHeight - top) / height) + 1)
  }

  watch(rows, async (all, before) => {
    const known = fitting.get(kind())
    count.value = before || !all ? Infinity : known ?? (isPhone() ? step : Infinity)
    await nextTick()
    while (all && count.value < all.length) {
      const waits = known !== undefined || isFull()
      if (waits) await soon()
      count.value = waits && known === undefined ? count.value + step : Infinity
    }
    if (all?.length && !before) await remember(all)
  }, { immediate: true })

  return computed(() => {
    const all = rows()
    return all && count.value < all.length ? all.slice(0, count.value) : all
  })
}
