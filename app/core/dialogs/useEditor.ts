import type { Join } from '../forms/ownChanges'
import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { isEquivalent } from '../forms/isEquivalent'
import { joinMeanwhile, type Refusal } from '../forms/joinMeanwhile'
import { isGoneFor, isInDoubt, ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { forgetFailures } from '../toasts/toasts'

export interface Editor<Draft> {
  draft: Draft
  saving: boolean
  /** Why the last save failed. */
  refusal?: Refusal
  save: () => Promise<void>
}

interface Circumstances<Draft, Saved> {
  /**
   * For a stored record, which others work on too: gives it as it stands by now, in the form in which the editor got it, or
   * nothing once it is deleted. Only what was changed here is changed there.
   */
  reread?: (() => Promise<Draft | undefined>) | null | false | 0 | ''
  /** In place of field by field, for a record whose parts only make sense together. */
  join?: Join<Draft>
  /** For what must not be booked twice: looks whether a change whose answer was lost is there already, before it is sent again. */
  find?: (sent: Draft) => Promise<Saved | undefined>
}

/** Nothing can have been saved yet. */
const unsent = () => new ServerError(-1, { message: t(navigator.onLine ? 'generic_error' : 'no_internet_connection') })

/** Edits a copy of a record until the server takes it; `done` gets the server's answer. */
export function useEditor<Draft extends object, Saved>(
  record: Draft,
  send: (draft: Draft) => Promise<Saved>,
  done: (saved: Saved) => void,
  { reread, join, find }: Circumstances<Draft, Saved> = {},
): Editor<Draft> {
  /** As it was sent when no answer came. */
  let lost: Draft | undefined
  const joinOthers = joinMeanwhile(record, join)

  async function joined() {
    if (!reread) return editor.draft
    const current = await reread().catch((error: unknown) => {
      if (!isGoneFor(error)) throw isInDoubt(error) ? unsent() : error
      // It is said here, and more to the point.
      forgetFailures()
      return undefined
    })
    if (!current) throw new ServerError(404, { message: t('deleted_meanwhile') })
    return joinOthers(editor.draft, current, lost)
  }

  async function sendOnce() {
    const { draft } = editor
    const found = lost && await find?.(lost)
    if (found !== undefined) {
      // What was changed since would need an entry of its own.
      if (!isEquivalent(lost, draft)) throw new ServerError(409, { message: t('saved_before_change') })
      return found
    }
    const whole = await joined()
    const sent = draftOf(draft)
    lost = undefined
    const isCut = !navigator.onLine
    try {
      return await send(whole)
    }
    catch (error) {
      if (!isInDoubt(error)) throw error
      if (isCut) throw unsent()
      lost = sent
      throw error
    }
  }

  const editor: Editor<Draft> = shallowReactive({
    draft: draftOf(record),
    saving: false,

    async save() {
      if (editor.saving) return
      editor.saving = true
      editor.refusal = undefined
      forgetFailures()
      try {
        done(await sendOnce())
      }
      catch (error) {
        if (!(error instanceof ServerError)) throw error
        const { message, violationReport } = error.body ?? {}
        editor.refusal = message || violationReport ? error.body : { ...error.body, message: t(!isInDoubt(error) ? 'generic_error' : find ? 'saved_once' : 'maybe_saved') }
      }
      finally {
        editor.saving = false
      }
    },
  })
  return editor
}
