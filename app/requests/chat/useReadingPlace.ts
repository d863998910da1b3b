import { nextTick, type ShallowRef, shallowRef } from 'vue'

/** So near to the end, one reads the newest. */
const nearEnd = 40
/** So far before the beginning, more is fetched. */
const nearStart = 600

/**
 * Where one reads in a box that begins at its end, as `column-reverse` makes it: what is added before leaves it there by itself,
 * and what is added after leaves it there by this.
 */
export function useReadingPlace(box: Readonly<ShallowRef<HTMLElement | null>>) {
  const isAtEnd = shallowRef(true)

  /** The row in the middle of what is seen. */
  function rowSeen(element: HTMLElement) {
    const { left, top, width, height } = element.getBoundingClientRect()
    const there = document.elementsFromPoint(left + width / 2, top + height / 2)
    return there.map(part => part.closest('li')).find(row => row && element.contains(row))
  }

  function look() {
    if (box.value) isAtEnd.value = Math.abs(box.value.scrollTop) < nearEnd
  }

  const isNearStart = () =>
    box.value !== null
    && box.value.clientHeight > 0
    && box.value.scrollHeight - box.value.clientHeight - Math.abs(box.value.scrollTop) < nearStart

  /** To be called before the rows change. */
  async function stay() {
    const element = box.value
    const row = element && !isAtEnd.value ? rowSeen(element) : undefined
    if (!element || !row) return
    const before = row.getBoundingClientRect().top
    await nextTick()
    element.scrollTop += row.getBoundingClientRect().top - before
  }

  function goToEnd() {
    isAtEnd.value = true
    if (box.value) box.value.scrollTop = 0
  }

  return { isAtEnd, look, isNearStart, stay, goToEnd }
}
