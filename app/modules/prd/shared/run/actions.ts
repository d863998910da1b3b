import type { TextKey } from '@/core/texts/translationsService'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'

/** Position of a button: `steps` and `tools` are in the page header, the others are beside the data they change. */
export type ActionPlace = 'steps' | 'tools' | 'notice' | 'stage' | 'properties' | 'documents' | 'production'

/** An action on a page. `At` is the state that determines whether it is available. */
export interface PageAction<At> {
  label: TextKey
  icon: string
  place: ActionPlace
  /** The name of what it changes, for the accessible name of the button. */
  on?: (at: At) => string | undefined
  /** Text of the confirmation, and a warning in it. */
  question?: TextKey
  warn?: TextKey
  /** Easily undone, so Enter confirms it. */
  isHarmless?: true
  isShown: (at: At) => boolean
  /** A truthy result reloads the page. */
  run: (at: At) => Promise<unknown>
  /** Checks after a lost response whether the action was carried out. */
  isDone?: (at: At) => Promise<boolean>
  /** Leaves the page afterwards, as the record is deleted. */
  isLast?: true
}

/** Runs an action, after a confirmation if it has a question. True if the page has to be reloaded. */
export async function perform<At>({ question, warn, isHarmless, run, isDone }: PageAction<At>, at: At) {
  if (!question) return Boolean(await run(at))
  const options = { warn: warn && t(warn), isHarmless, isDone: isDone && (() => isDone(at)) }
  return Boolean(await confirm(t(question), () => run(at), options))
}
