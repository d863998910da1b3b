import { onBeforeUnmount, onMounted, type ShallowRef, shallowRef } from 'vue'

/** Reactive width of an element. Starts with the window's width, since measuring before the first layout would force a reflow. */
export function useWidth(box: Readonly<ShallowRef<HTMLElement | null>>) {
  const width = shallowRef(innerWidth)
  const observer = new ResizeObserver(([entry]) => (width.value = entry!.contentRect.width))
  onMounted(() => observer.observe(box.value!))
  onBeforeUnmount(() => observer.disconnect())
  return width
}
