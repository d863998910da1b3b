import { openDialog } from './dialogs'

interface Options {
  /** Translated text, which may hold simple markup. */
  warn?: string
  /** Enter confirms. */
  isHarmless?: boolean
  /**
   * Whether the record is in the state that the action leads to, by the user's own doing. Asked after the response to the action
   * was lost, so that it isn't done twice.
   */
  isDone?: () => Promise<boolean>
}

/** Asks for confirmation before an action, and stays open until it has succeeded; an error is shown in the dialog. */
export const confirm = (question: string, action: () => unknown, options: Options = {}) =>
  openDialog(() => import('./ConfirmDialog.vue'), { question, action, ...options })

/** The same for harmless actions: Enter confirms. */
export const confirmLightly = (question: string, action: () => unknown) => confirm(question, action, { isHarmless: true })
