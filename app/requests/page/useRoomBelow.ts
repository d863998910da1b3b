import { onBeforeUnmount, type ShallowRef, watch } from 'vue'

/** Tells the style of an element how much of the window is left below the place where it begins, whatever stands or comes above it. */
export function useRoomBelow(element: Readonly<ShallowRef<HTMLElement | null>>) {
  const observer = new ResizeObserver(measure)
  const footObserver = new MutationObserver(measure)
  function measure() {
    const box = element.value
    const page = box?.closest<HTMLElement>('.q-page-container')
    if (!box || !page) return
    // A foot of the window takes its room by itself.
    const above = box.getBoundingClientRect().top + scrollY + parseFloat(getComputedStyle(page).paddingBottom)
    box.style.setProperty('--room', `calc(100dvh - ${Math.round(above)}px)`)
  }
  function stop() {
    observer.disconnect()
    footObserver.disconnect()
  }
  watch(
    element,
    box => {
      stop()
      if (!box) return
      // Its place changes with the height of what stands before it, and with what the shell puts above the page.
      for (const part of [...box.parentElement!.children, ...document.querySelectorAll('.shell-panels')]) observer.observe(part)
      footObserver.observe(box.closest('.q-page-container')!, { attributeFilter: ['style'] })
      measure()
    },
    { flush: 'post' },
  )
  onBeforeUnmount(stop)
}
