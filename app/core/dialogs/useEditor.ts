import type { ErrorResponse } from '../records'
import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { isEquivalent } from '../forms/isEquivalent'
import { withOwnChanges } from '../forms/ownChanges'
import { isInDoubt, ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { forgetFailures } from '../toasts/toasts'

export interface Editor<Draft> {
  draft: Draft
  saving: boolean
  /** Why the server refused the last save. */
  refusal?: ErrorResponse
  save: () => Promise<void>
}

interface Circumstances<Draft, Saved> {
  /**
   * For a record that others work on too: gives it as it stands by now, in the form in which the editor got it. Only what was
   * changed here is changed there. Without an answer the draft goes out as it is.
   */
  reread?: () => Promise<Draft | undefined>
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
  { reread, find }: Circumstances<Draft, Saved> = {},
): Editor<Draft> {
  /** As it was sent when no answer came. */
  let lost: Draft | undefined

  async function joined() {
    const current = await reread?.().catch((error: unknown) => {
      throw isInDoubt(error) ? unsent() : error
    })
    return current ? withOwnChanges(record, editor.draft, current) : editor.draft
  }

  async function sendOnce() {
    const { draft } = editor
    const found = lost && await find!(lost)
    if (found !== undefined) {
      // What was changed since would need an entry of its own.
      if (!isEquivalent(lost, draft)) throw new ServerError(409, { message: t('saved_before_change') })
      return found
    }
    lost = undefined
    const sent = find && draftOf(draft)
    const whole = await joined()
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
