import type { TextKey } from '../texts/translationsService'
import { openDialog } from './dialogs'

export interface Choice {
  title: TextKey
  message: TextKey
  /** Translated labels of the values. */
  labels: readonly string[]
}

/** Lets the user choose one of several values, without a preselected one. Undefined if the dialog is dismissed. */
export async function chooseOne<Value>(values: readonly Value[], choice: Choice): Promise<Value | undefined> {
  const index = await openDialog(() => import('./ChoiceDialog.vue'), choice)
  return index === undefined ? undefined : values[index]
}
