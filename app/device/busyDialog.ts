import './busyDialog.css'

/** Stays until it is removed. */
export function showBusyDialog(message: string) {
  const dialog = document.createElement('dialog')
  dialog.className = 'busy-dialog'
  dialog.textContent = message
  // Opens it again, since the Escape key of an attached keyboard closes it.
  dialog.addEventListener('close', () => dialog.showModal())
  document.body.append(dialog)
  dialog.showModal()
  return dialog
}
