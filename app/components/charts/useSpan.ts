import { shallowRef } from 'vue'
import { followPointer } from './followPointer'

/** Less is a click with an unsteady hand. */
const least = 6

/** Marks a part of a box by dragging the mouse across it; a finger reads the chart instead. */
export function useSpan(pick: (from: number, until: number) => void) {
  /** In pixels from the left, the lesser first. */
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
