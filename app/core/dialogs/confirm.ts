import { openDialog } from './dialogs'

/**
 * Asks for confirmation before an action, and stays open until it has succeeded; an error is shown in the dialog.
 * Texts are already translated.
 */
export const confirm = (question: string, action: () => unknown, warn?: string, isHarmless?: boolean) =>
  openDialog(() => import('./ConfirmDialog.vue'), { question, action, warn, isHarmless })

/** The same for harmless actions: Enter confirms. */
export const confirmLightly = (question: string, action: () => unknown) => confirm(question, action, undefined, true)
