import { nextTick, type ShallowRef, shallowRef } from 'vue'

/** Distance in pixels at which the chat counts as scrolled to its end. */
const nearEnd = 40
/** Distance in pixels from the oldest message at which more are loaded. */
const nearStart = 600

/**
 * Keeps the scroll position of a chat with `column-reverse` when newer messages are added. When older ones are added, the
 * browser keeps it by itself.
 */
export function useScrollPosition(box: Readonly<ShallowRef<HTMLElement | null>>) {
  const isAtEnd = shallowRef(true)

  /** The row in the middle of the visible part. */
  function rowSeen(element: HTMLElement) {
    const { left, top, width, height } = element.getBoundingClientRect()
    const there = document.elementsFromPoint(left + width / 2, top + height / 2)
    return there.map(part => part.closest('li')).find(row => row && element.contains(row))
  }

  function updateIsAtEnd() {
    if (box.value) isAtEnd.value = Math.abs(box.value.scrollTop) < nearEnd
  }

  const isNearStart = () =>
    box.value !== null
    && box.value.clientHeight > 0
    && box.value.scrollHeight - box.value.clientHeight - Math.abs(box.value.scrollTop) < nearStart

  /** Has to be called before the rows change. */
  async function keepPosition() {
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

  return { isAtEnd, updateIsAtEnd, isNearStart, keepPosition, goToEnd }
}
