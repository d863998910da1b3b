/** What the tab key stops at, in its order. */
export const controlsIn = (element: Element) =>
  [...element.querySelectorAll<HTMLElement>('a[href], button, input, select, textarea, [tabindex]')]
    .filter(control => control.tabIndex >= 0 && !control.matches(':disabled'))

/** Names that tell of a row do so behind a colon. */
const kindOf = (control?: HTMLElement) => control?.getAttribute('aria-label')?.split(':')[0]

/** The same control of another row, which may hold more of other kinds before it. */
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

/** The tab key leads on from there; nothing is set off by a second press of the same key. */
function focusPlace(place: Node | null) {
  if (!(place instanceof HTMLElement) || place === document.body) return
  if (!place.hasAttribute('tabindex')) {
    place.tabIndex = -1
    place.style.outline = 'none'
  }
  place.focus({ preventScroll: true })
}

/**
 * Whoever works by keyboard or by ear goes on where he was when what held the focus goes away: at the same control of
 * the neighbouring row, or else at the place that it stood in. The answer stops it.
 */
export function keepFocus() {
  let held: HTMLElement | undefined

  const goOn = (find: () => void) => setTimeout(() => document.activeElement === document.body && find())

  const onFocus = ({ target }: FocusEvent) => held = target as HTMLElement
  // Who has gone elsewhere leaves a control that can still be used.
  const onBlur = ({ target }: FocusEvent) => queueMicrotask(() => {
    const left = target as HTMLElement
    if (held !== left) return
    goOnAfter(observer.takeRecords())
    if (!left.isConnected) return
    held = undefined
    const disabled = left.closest(':disabled')
    if (disabled) goOn(() => focusPlace(disabled.parentElement))
  })

  function goOnAfter(changes: MutationRecord[]) {
    const lost = held
    if (!lost) return
    if (!lost.isConnected) held = undefined
    for (const { target, removedNodes, nextSibling, previousSibling } of changes) {
      const row = [...removedNodes].find(node => node.contains(lost)) as HTMLElement | undefined
      if (!row) continue
      // Nobody has left what was only moved.
      if (lost.isConnected) return void goOn(() => lost.focus({ preventScroll: true }))
      const isAlike = (other: HTMLElement | null) =>
        other?.isConnected && other.localName === row.localName && other.classList[0] === row.classList[0]
      const neighbour = [siblingOf(nextSibling, 'nextSibling'), siblingOf(previousSibling, 'previousSibling')].find(isAlike)
      const control = neighbour && counterpartOf(lost, row, neighbour)
      return void goOn(() => control ? control.focus({ preventScroll: true }) : focusPlace(target))
    }
  }
  const observer = new MutationObserver(goOnAfter)

  document.addEventListener('focusin', onFocus)
  document.addEventListener('focusout', onBlur)
  observer.observe(document.body, { childList: true, subtree: true })
  return () => {
    document.removeEventListener('focusin', onFocus)
    document.removeEventListener('focusout', onBlur)
    observer.disconnect()
  }
}
