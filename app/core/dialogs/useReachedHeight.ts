import { type Ref, watch } from 'vue'

/** Sets `--reached` to the greatest height of a dialog's form so far: the form never shrinks, so its buttons stay in place. */
export function useReachedHeight(body: Readonly<Ref<HTMLElement | null>>) {
  watch(body, (element, _, onCleanup) => {
    const form = element?.closest('form')
    if (!form) return
    let [reached, width] = [0, 0]
    const observer = new ResizeObserver(() => {
      // Reset while data is loading, and when the width changes, as when a phone is rotated.
      if (width !== form.offsetWidth || element!.querySelector(':scope > .spinner-view')) [reached, width] = [0, form.offsetWidth]
      else reached = Math.max(reached, form.offsetHeight)
      form.style.setProperty('--reached', `${reached}px`)
    })
    observer.observe(form)
    onCleanup(() => observer.disconnect())
  })
}
