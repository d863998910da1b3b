import type { ErrorResponse } from '../records'
import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { isEquivalent } from '../forms/isEquivalent'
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

/**
 * Edits a copy of a record until the server takes it; `done` gets the server's answer. What must not be booked twice brings
 * `find`: it looks whether a change whose answer was lost is there already, before the change is sent again.
 */
export function useEditor<Draft extends object, Saved>(
  record: Draft,
  send: (draft: Draft) => Promise<Saved>,
  done: (saved: Saved) => void,
  find?: (sent: Draft) => Promise<Saved | undefined>,
): Editor<Draft> {
  /** As it was sent when no answer came. */
  let lost: Draft | undefined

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
    try {
      return await send(draft)
    }
    catch (error) {
      if (isInDoubt(error)) lost = sent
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
