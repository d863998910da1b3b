import { onBeforeUnmount, onMounted, type ShallowRef, shallowRef } from 'vue'

/** How wide an element is. Until it is laid out it counts as wide as the window: to ask sooner would hold up a whole page. */
export function useWidth(box: Readonly<ShallowRef<HTMLElement | null>>) {
  const width = shallowRef(innerWidth)
  const observer = new ResizeObserver(([entry]) => width.value = entry!.contentRect.width)
  onMounted(() => observer.observe(box.value!))
  onBeforeUnmount(() => observer.disconnect())
  return width
}
