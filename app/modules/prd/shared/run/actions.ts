import type { TextKey } from '@/core/texts/translationsService'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'

/** Where a button stands: the steps of the work and the tools in the head of the page, the others beside what they change. */
export type ActionPlace = 'steps' | 'tools' | 'notice' | 'stage' | 'properties' | 'documents' | 'production'

/** Something that can be done on a page, `At` being all that decides on it. */
export interface PageAction<At> {
  label: TextKey
  icon: string
  place: ActionPlace
  /** By whose name it is told from other buttons of that text. */
  on?: (at: At) => string | undefined
  /** What is asked before, and what to mind. */
  question?: TextKey
  warn?: TextKey
  /** Is soon taken back: Enter answers the question. */
  isHarmless?: true
  isShown: (at: At) => boolean
  /** Answers whether something may have changed. */
  run: (at: At) => Promise<unknown>
  /** Whether the record is in the state that the action leads to: asked after its response was lost. */
  isDone?: (at: At) => Promise<boolean>
  /** There is nothing left to be shown afterwards. */
  isLast?: true
}

/** Asks first where there is a question; answers whether something may have changed. */
export async function perform<At>({ question, warn, isHarmless, run, isDone }: PageAction<At>, at: At) {
  if (!question) return Boolean(await run(at))
  const options = { warn: warn && t(warn), isHarmless, isDone: isDone && (() => isDone(at)) }
  return Boolean(await confirm(t(question), () => run(at), options))
}
