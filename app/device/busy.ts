/**
 * Shows a message while work goes on; `hide` also works before the dialog has loaded.
 */
export function busy(message: string) {
  const dialog = import('./busyDialog').then(({ showBusyDialog }) => showBusyDialog(message))
  return { hide: () => void dialog.then(shown => shown.remove()) }
}
