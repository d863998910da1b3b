import { onBeforeUnmount, type ShallowRef, watch } from 'vue'

/** Sets the CSS variable `--room` to the remaining height of the window below the top of an element, and updates it. */
export function useRemainingHeight(element: Readonly<ShallowRef<HTMLElement | null>>) {
  const observer = new ResizeObserver(measure)
  const footObserver = new MutationObserver(measure)
  function measure() {
    const box = element.value
    const page = box?.closest<HTMLElement>('.q-page-container')
    if (!box || !page) return
    // Subtracts the height of the footer, which Quasar adds as padding.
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
      // The position depends on the previous elements and on notices above the page.
      for (const part of [...box.parentElement!.children, ...document.querySelectorAll('.shell-panels')]) observer.observe(part)
      footObserver.observe(box.closest('.q-page-container')!, { attributeFilter: ['style'] })
      measure()
    },
    { flush: 'post' },
  )
  onBeforeUnmount(stop)
}
