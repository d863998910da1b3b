/** Handles a drag after `pointerdown`. At the end, `drop` is called (unless it was cancelled), then `end`. */
export function followPointer(
  { currentTarget, pointerId }: PointerEvent,
  { move, drop, end }: { move: (event: PointerEvent) => void; drop: () => void; end: () => void },
) {
  const box = currentTarget as HTMLElement
  const listening = new AbortController()
  const { signal } = listening
  box.setPointerCapture(pointerId)
  box.addEventListener('pointermove', move, { signal })
  box.addEventListener('pointerup', drop, { signal })
  box.addEventListener(
    'lostpointercapture',
    () => {
      listening.abort()
      end()
    },
    { signal },
  )
}
