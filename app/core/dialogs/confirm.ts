import { openDialog } from './dialogs'

/**
 * Asks before an action that can't be taken back lightly, and stays open until the action has succeeded;
 * a refusal is shown beside the question. Texts come translated.
 */
export const confirm = (question: string, action: () => unknown, warn?: string, isHarmless?: boolean) =>
  openDialog(() => import('./ConfirmDialog.vue'), { question, action, warn, isHarmless })

/** The same for what does no harm: Enter says yes. */
export const confirmLightly = (question: string, action: () => unknown) =>
  confirm(question, action, undefined, true)
