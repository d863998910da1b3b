/** Controls that stay, though a further press may do something else. */
const pressedOnce = '[type=submit], [data-once]'

function controlAt({ target }: Event) {
  const element = target as Element
  // An icon may change with each press.
  return element.closest('button, a, [tabindex]') ?? element
}

/**
 * Ignores the further presses of a double click where they would do something else than the first one: if they hit another control,
 * since the first one has removed a row, closed a popup or opened a page, or if it has submitted a form, which may now ask a question or
 * show its next step. Returns a function that stops this.
 */
export function guardDoubleClicks() {
  let last: MouseEvent | undefined
  let hit: Element | undefined
  let isTouch = false
  /** The press comes soon after the last one and near it. Phones tell nothing else of taps that belong together. */
  let isNext = false

  const isElsewhere = (press: Event) => hit && (hit !== controlAt(press) || hit.matches(pressedOnce))

  function onPress(press: PointerEvent | TouchEvent) {
    if ('pointerType' in press) {
      isTouch = press.pointerType === 'touch'
      const distance = last && Math.hypot(press.clientX - last.clientX, press.clientY - last.clientY)
      isNext = distance !== undefined && distance < 24 && press.timeStamp - last!.timeStamp < 400
    }
    // Else it closes the popup in which the first press has chosen something.
    if (isNext && isElsewhere(press)) press.stopImmediatePropagation()
  }

  function onClick(press: MouseEvent) {
    // Keys and programs click too.
    if (!press.detail) return
    if (isElsewhere(press) && (press.detail > 1 || (isTouch && isNext))) {
      // The focus stays where the first press has led it.
      press.preventDefault()
      press.stopImmediatePropagation()
    } else if (press.type === 'click') hit = controlAt(press)
    if (press.type === 'click') last = press
  }

  const stop = new AbortController()
  const options = { capture: true, signal: stop.signal }
  addEventListener('pointerdown', onPress, options)
  addEventListener('touchstart', onPress, options)
  addEventListener('mousedown', onClick, options)
  addEventListener('click', onClick, options)
  return () => stop.abort()
}
