import { computed, nextTick, type ShallowRef, shallowRef, watch } from 'vue'
import { soon } from '../views/starting'

const step = 6
/** Only phones render a list for the first time in steps: on wide windows, measuring the layout costs more than rendering all rows. */
const isPhone = () => innerWidth < 600

/** Number of rows that fill the window, by kind of list, as measured when one was last shown. */
const fittingRows = new Map<string, number>()

/**
 * Progressive rendering of a list: first the rows that fill the window, then the others when the browser is idle, which speeds up
 * page changes. While that number is unknown, phones render a few rows at a time until the window is full.
 */
export function useRowsInSteps<Row>(rows: () => Row[] | undefined, box: Readonly<ShallowRef<HTMLElement | null>>, kind: () => string) {
  const count = shallowRef(Infinity)

  const isFull = () => box.value !== null && box.value.getBoundingClientRect().bottom > innerHeight

  async function measure(all: Row[]) {
    await soon()
    const { top, height } = box.value?.getBoundingClientRect() ?? { top: 0, height: 0 }
    if (height && count.value >= all.length) fittingRows.set(kind(), Math.ceil((all.length * (innerHeight - top)) / height) + 1)
  }

  watch(
    rows,
    async (all, before) => {
      const known = fittingRows.get(kind())
      count.value = before || !all ? Infinity : (known ?? (isPhone() ? step : Infinity))
      await nextTick()
      while (all && count.value < all.length) {
        const waits = known !== undefined || isFull()
        if (waits) await soon()
        count.value = waits && known === undefined ? count.value + step : Infinity
      }
      if (all?.length && !before) await measure(all)
    },
    { immediate: true },
  )

  return computed(() => {
    const all = rows()
    return all && count.value < all.length ? all.slice(0, count.value) : all
  })
}
