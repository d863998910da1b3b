import { shallowRef } from 'vue'

/** Less is a click with an unsteady hand. */
const least = 6

/** Marks a part of a box by dragging the mouse across it; a finger reads the chart instead. */
export function useSpan(pick: (from: number, until: number) => void) {
  /** In pixels from the left, the lesser first. */
  const span = shallowRef<readonly [from: number, until: number]>()

  function start({ currentTarget, pointerId, pointerType, button, clientX }: PointerEvent) {
    if (pointerType !== 'mouse' || button) return
    const box = currentTarget as HTMLElement
    const { left, width } = box.getBoundingClientRect()
    const placeOf = (x: number) => Math.min(Math.max(x - left, 0), width)
    const origin = placeOf(clientX)
    const listening = new AbortController()
    const { signal } = listening
    box.setPointerCapture(pointerId)
    box.addEventListener('pointermove', (event) => {
      const place = placeOf(event.clientX)
      span.value = Math.abs(place - origin) < least ? undefined : place < origin ? [place, origin] : [origin, place]
    }, { signal })
    box.addEventListener('pointerup', () => span.value && pick(...span.value), { signal })
    // Comes after either end of a drag.
    box.addEventListener('lostpointercapture', () => {
      listening.abort()
      span.value = undefined
    }, { signal })
  }

  return { span, start }
}
