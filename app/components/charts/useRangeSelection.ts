import { shallowRef } from 'vue'
import { followPointer } from './followPointer'

/** Minimum distance in pixels; less counts as a click. */
const least = 6

/** Selects a horizontal range by dragging with the mouse. Touch is used for the tooltip instead. */
export function useRangeSelection(pick: (from: number, until: number) => void) {
  /** In pixels from the left. */
  const span = shallowRef<readonly [from: number, until: number]>()

  function start(press: PointerEvent) {
    if (press.pointerType !== 'mouse' || press.button) return
    const { left, width } = (press.currentTarget as HTMLElement).getBoundingClientRect()
    const placeOf = ({ clientX }: PointerEvent) => Math.min(Math.max(clientX - left, 0), width)
    const origin = placeOf(press)
    followPointer(press, {
      move(event) {
        const place = placeOf(event)
        span.value = Math.abs(place - origin) < least ? undefined : place < origin ? [place, origin] : [origin, place]
      },
      drop: () => span.value && pick(...span.value),
      end: () => (span.value = undefined),
    })
  }

  return { span, start }
}
