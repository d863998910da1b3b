/** Focusable controls in tab order. */
export const controlsIn = (element: Element) =>
  [...element.querySelectorAll<HTMLElement>('a[href], button, input, select, textarea, [tabindex]')].filter(
    control => control.tabIndex >= 0 && !control.matches(':disabled'),
  )

/** The action in a label such as `Edit: Ann`, as built by `labelFor`. */
const kindOf = (control?: HTMLElement) => control?.getAttribute('aria-label')?.split(':')[0]

/** The same control of another row: found by its label, else by its position. */
function counterpartOf(control: HTMLElement, row: HTMLElement, other: HTMLElement) {
  const [own, others] = [row, other].map(controlsIn) as [HTMLElement[], HTMLElement[]]
  const index = own.findIndex(button => button.contains(control))
  const kind = kindOf(own[index])
  return (kind && others.find(button => kindOf(button) === kind)) || others[index]
}

function siblingOf(node: Node | null, step: 'nextSibling' | 'previousSibling') {
  while (node && !(node instanceof HTMLElement)) node = node[step]
  return node
}

/** Focuses a container, so that Tab continues from there and a repeated Enter triggers nothing. */
function focusPlace(place: Node | null) {
  if (!(place instanceof HTMLElement) || place === document.body) return
  if (!place.hasAttribute('tabindex')) {
    place.tabIndex = -1
    place.style.outline = 'none'
  }
  place.focus({ preventScroll: true })
}

/**
 * Accessibility: when the focused element is removed or disabled, moves the focus to the same control of the neighbouring row,
 * or else to the container. Returns a function that stops this.
 */
export function keepFocus() {
  let focused: HTMLElement | undefined

  const refocus = (find: () => void) => setTimeout(() => document.activeElement === document.body && find())

  const onFocus = ({ target }: FocusEvent) => (focused = target as HTMLElement)
  // Without a new focus target, the element was removed or disabled, or the user clicked on the page.
  const onBlur = ({ target }: FocusEvent) =>
    queueMicrotask(() => {
      const blurred = target as HTMLElement
      if (focused !== blurred) return
      restoreFocus(observer.takeRecords())
      if (!blurred.isConnected) return
      focused = undefined
      const disabled = blurred.closest(':disabled')
      if (disabled) refocus(() => focusPlace(disabled.parentElement))
    })

  function restoreFocus(changes: MutationRecord[]) {
    const lost = focused
    if (!lost) return
    if (!lost.isConnected) focused = undefined
    for (const { target, removedNodes, nextSibling, previousSibling } of changes) {
      const row = [...removedNodes].find(node => node.contains(lost)) as HTMLElement | undefined
      if (!row) continue
      // The element was moved within the document: restore its focus.
      if (lost.isConnected) return void refocus(() => lost.focus({ preventScroll: true }))
      const isAlike = (other: HTMLElement | null) =>
        other?.isConnected && other.localName === row.localName && other.classList[0] === row.classList[0]
      const neighbour = [siblingOf(nextSibling, 'nextSibling'), siblingOf(previousSibling, 'previousSibling')].find(isAlike)
      const control = neighbour && counterpartOf(lost, row, neighbour)
      return void refocus(() => (control ? control.focus({ preventScroll: true }) : focusPlace(target)))
    }
  }
  const observer = new MutationObserver(restoreFocus)

  document.addEventListener('focusin', onFocus)
  document.addEventListener('focusout', onBlur)
  observer.observe(document.body, { childList: true, subtree: true })
  return () => {
    document.removeEventListener('focusin', onFocus)
    document.removeEventListener('focusout', onBlur)
    observer.disconnect()
  }
}
