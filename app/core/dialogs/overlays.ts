import { isSignedOut } from '../session/shownUser'

/** Closing functions of the overlays over the page, topmost last: dialogs, the picture viewer, full-screen frames. */
const overlays: (() => void)[] = []
/** Leads to another page, once the user has closed the last overlay. */
let waiting: (() => void) | undefined

/** Registers an overlay by the function that closes it; returns a function that removes it again. */
export function addOverlay(close: () => void) {
  overlays.push(close)
  return () => {
    const index = overlays.indexOf(close)
    if (index >= 0) overlays.splice(index, 1)
    // Deferred, since whoever opened the overlay may go on to another page or dialog.
    if (waiting) setTimeout(() => waiting && leaveWhenClosed(waiting))
  }
}

/** Leaves the page now, or when the user has closed what lies over it. Only the newest call counts. */
export function leaveWhenClosed<Result>(leave: () => Result): Result | undefined {
  waiting = overlays.length ? leave : undefined
  return waiting ? undefined : leave()
}

export const isCovered = () => overlays.length > 0

/** What the framework closes with the Escape key: menus, choices, and the side bar over the page. */
const menus = '.q-menu, .popup, .q-select__dialog, .q-drawer--mobile:not(.q-layout--prevent-focus)'

/** For a phone's back key: closes what lies on top of the page. True if there was anything. */
export function closeTopLayer(): boolean {
  // The sign-in over an open page lies over its menus too.
  if (isSignedOut.value || !document.querySelector(menus)) return closeTopOverlay()
  for (const type of ['keydown', 'keyup']) dispatchEvent(new KeyboardEvent(type, { key: 'Escape', keyCode: 27 }))
  return true
}

/** For the navigation guard: Back closes the topmost overlay instead of leaving the page. True if there was one. */
export function closeTopOverlay(): boolean {
  const close = overlays.at(-1)
  // Deferred until the router has restored the URL.
  if (close) setTimeout(close)
  return close !== undefined
}
