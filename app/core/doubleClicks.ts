/** Controls that stay, though a further press may do something else. */
const pressedOnce = '[type=submit], [data-once]'

function controlAt({ target }: Event) {
  const element = target as Element
  // An icon may change with each press.
  return element.closest('button, a, label, [tabindex]') ?? element
}

/**
 * Ignores the further presses of a double click where they would do something else than the first one: if they hit another control,
 * since the first one has removed a row, closed a popup or opened a page, or if it has submitted a form, which may now ask a question or
 * show its next step. Returns a function that stops this.
 */
export function guardDoubleClicks() {
  let last: MouseEvent | undefined
  let hit: Element | undefined
  /** What the press before has hit, if the present one may belong to it. */
  let former: Element | undefined
  let isTouch = false

  const isStray = (press: Event) => former && (former !== controlAt(press) || former.matches(pressedOnce))

  function onPress(press: PointerEvent | TouchEvent) {
    if ('pointerType' in press) {
      isTouch = press.pointerType === 'touch'
      // Presses of a mouse are counted by the system, at its own pace; taps aren't.
      const isSoon = last && press.timeStamp - last.timeStamp < (isTouch ? 400 : 1000)
      const isNear = last && Math.hypot(press.clientX - last.clientX, press.clientY - last.clientY) < 24
      former = isSoon && isNear ? hit : undefined
    }
    // Else it closes the popup in which the first press has chosen something. Where that is still there, a mouse may begin to drag.
    if (isStray(press) && (isTouch || !former!.isConnected)) press.stopImmediatePropagation()
  }

  function onClick(press: MouseEvent) {
    // Keys and programs click too.
    if (!press.detail) return
    if (isStray(press) && (isTouch || press.detail > 1)) {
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
