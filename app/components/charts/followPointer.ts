/** Follows the pointer from where it was pressed, wherever it goes; `drop` comes before `end` unless the drag was broken off. */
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
