/** Closing functions of the overlays over the page, topmost last: dialogs, the picture viewer, full-screen frames. */
const overlays: (() => void)[] = []

/** Registers an overlay by the function that closes it; returns a function that removes it again. */
export function addOverlay(close: () => void) {
  overlays.push(close)
  return () => {
    const index = overlays.indexOf(close)
    if (index >= 0) overlays.splice(index, 1)
  }
}

/** For the navigation guard: Back closes the topmost overlay instead of leaving the page. True if there was one. */
export function closeTopOverlay(): boolean {
  const close = overlays.at(-1)
  // Deferred until the router has restored the URL.
  if (close) setTimeout(close)
  return close !== undefined
}
