import { onBeforeUnmount, onMounted } from 'vue'

/** Selectors by priority: text fields and empty choice fields first. */
const selectors = [
  'input:not([type=radio], [type=checkbox], [type=file], :disabled), textarea:not(:disabled), .chosen-field > .empty',
  'input[type=radio]:checked',
  'input[type=radio], [role=checkbox], [role=tree]',
]

/** Skips fields below the visible part of the form, so that a long text before them is read first. */
function firstField(form: HTMLElement) {
  const { bottom } = form.getBoundingClientRect()
  return selectors
    .flatMap(selector => [...form.querySelectorAll<HTMLElement>(selector)])
    .find(field => field.getBoundingClientRect().bottom <= bottom)
}

/**
 * Autofocus: focuses the first field of a form as soon as it is rendered, which may be after loading, unless the user has focused
 * something else meanwhile. The field's text is selected, so that typing replaces it.
 */
export function useFirstField(form: () => HTMLElement) {
  const observer = new MutationObserver(focusFirstField)

  function focusFirstField() {
    if (document.activeElement?.contains(form()) === false) return observer.disconnect()
    const field = firstField(form())
    if (!field) return
    observer.disconnect()
    if (field instanceof HTMLInputElement && !field.readOnly) field.addEventListener('focus', () => field.select(), { once: true })
    // A menu is hidden until it is positioned, so `focus` has no effect; Quasar then focuses the element with this attribute.
    field.dataset.autofocus = ''
    field.focus({ preventScroll: true })
  }

  onMounted(() => {
    // Not on touch devices, where the on-screen keyboard would cover the form.
    if (matchMedia('(pointer: coarse)').matches) return
    observer.observe(form(), { childList: true, subtree: true })
    focusFirstField()
  })
  onBeforeUnmount(() => observer.disconnect())
}
