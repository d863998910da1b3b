/** What lies over the page, the topmost last: dialogs, the picture viewer, full-screen frames. */
const overlays: (() => void)[] = []

/** Registers the way to close an overlay; the answer takes it off again. */
export function addOverlay(close: () => void) {
  overlays.push(close)
  return () => {
    const index = overlays.indexOf(close)
    if (index >= 0) overlays.splice(index, 1)
  }
}

/** For a page change, which closes what lies on top instead of leaving the page. */
export function closeTopOverlay(): boolean {
  const close = overlays.at(-1)
  // On the next turn, after the router has put the address back.
  if (close) setTimeout(close)
  return close !== undefined
}
