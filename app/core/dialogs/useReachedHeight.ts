import { type Ref, watch } from 'vue'

/** Tells the style of the form around a dialog's body how high it has been, so that its buttons stay where they are when it gets less to show. */
export function useReachedHeight(body: Readonly<Ref<HTMLElement | null>>) {
  watch(body, (element, _, onCleanup) => {
    const form = element?.closest('form')
    if (!form) return
    let [reached, width] = [0, 0]
    const observer = new ResizeObserver(() => {
      // What is still being loaded has no height of its own, and a turned phone starts over.
      if (width !== form.offsetWidth || element!.querySelector(':scope > .spinner-view')) [reached, width] = [0, form.offsetWidth]
      else reached = Math.max(reached, form.offsetHeight)
      form.style.setProperty('--reached', `${reached}px`)
    })
    observer.observe(form)
    onCleanup(() => observer.disconnect())
  })
}
