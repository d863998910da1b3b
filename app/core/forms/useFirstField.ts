import { onBeforeUnmount, onMounted } from 'vue'

/** One would rather type than choose, except where a choice is still missing. */
const kinds = [
  'input:not([type=radio], [type=checkbox], [type=file], :disabled), textarea:not(:disabled), .chosen-field > .empty',
  'input[type=radio]:checked',
  'input[type=radio], [role=checkbox], [role=tree]',
]

/** Whoever has a long text to read first isn't taken to its end. */
function firstField(form: HTMLElement) {
  const { bottom } = form.getBoundingClientRect()
  return kinds.flatMap(kind => [...form.querySelectorAll<HTMLElement>(kind)]).find(field => field.getBoundingClientRect().bottom <= bottom)
}

/**
 * The first field of a form gets the focus as soon as it is there, which may be after some loading, and never from somebody
 * who has gone elsewhere meanwhile. Its text is selected as by the tab key: typing replaces it.
 */
export function useFirstField(form: () => HTMLElement) {
  const observer = new MutationObserver(look)

  function look() {
    if (document.activeElement?.contains(form()) === false) return observer.disconnect()
    const field = firstField(form())
    if (!field) return
    observer.disconnect()
    if (field instanceof HTMLInputElement && !field.readOnly) field.addEventListener('focus', () => field.select(), { once: true })
    // A menu is hidden until it has found its place: then the framework looks for this mark.
    field.dataset.autofocus = ''
    field.focus({ preventScroll: true })
  }

  onMounted(() => {
    // On a phone the keyboard would cover the form before anybody has read it.
    if (matchMedia('(pointer: coarse)').matches) return
    observer.observe(form(), { childList: true, subtree: true })
    look()
  })
  onBeforeUnmount(() => observer.disconnect())
}
