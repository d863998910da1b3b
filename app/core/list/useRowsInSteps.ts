import { computed, nextTick, type ShallowRef, shallowRef, watch } from 'vue'
import { whenIdle } from '../views/starting'

const step = 6

/** Here the first rows may fill the window; to ask a wide one whether they do costs more than to draw them all. */
const isPhone = () => innerWidth < 600

/** The rows to draw. Where the first of them fill the window, a slow phone shows these at once, and the others as soon as it is idle. */
export function useRowsInSteps<Row>(rows: () => Row[] | undefined, box: Readonly<ShallowRef<HTMLElement | null>>) {
  const count = shallowRef(Infinity)
  watch(rows, async (all, before) => {
    count.value = before || !all || !isPhone() ? Infinity : step
    await nextTick()
    while (all && count.value < all.length) {
      const isFull = box.value && box.value.getBoundingClientRect().bottom > innerHeight
      if (isFull) await whenIdle()
      count.value = isFull ? count.value + step : Infinity
    }
  }, { immediate: true })

  return computed(() => {
    const all = rows()
    return all && count.value < all.length ? all.slice(0, count.value) : all
  })
}
