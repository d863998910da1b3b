import type { TextKey } from '../texts/translationsService'
import { openDialog } from './dialogs'

export interface Choice {
  title: TextKey
  message: TextKey
  /** What each of them is called. */
  labels: readonly string[]
}

/** Asks for one of several, none of which is likelier than the others. */
export async function chooseOne<Value>(values: readonly Value[], choice: Choice): Promise<Value | undefined> {
  const index = await openDialog(() => import('./ChoiceDialog.vue'), choice)
  return index === undefined ? undefined : values[index]
}
