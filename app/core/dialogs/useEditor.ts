import type { ErrorResponse } from '../records'
import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { forgetFailures } from '../toasts/toasts'

export interface Editor<Draft> {
  draft: Draft
  saving: boolean
  /** Why the server refused the last save. */
  refusal?: ErrorResponse
  save: () => Promise<void>
}

/** Edits a copy of a record until the server takes it; `done` gets the server's answer. */
export function useEditor<Draft extends object, Saved>(
  record: Draft,
  send: (draft: Draft) => Promise<Saved>,
  done: (saved: Saved) => void,
): Editor<Draft> {
  const editor: Editor<Draft> = shallowReactive({
    draft: draftOf(record),
    saving: false,

    async save() {
      if (editor.saving) return
      editor.saving = true
      editor.refusal = undefined
      forgetFailures()
      try {
        done(await send(editor.draft))
      }
      catch (error) {
        if (!(error instanceof ServerError)) throw error
        const { message, violationReport } = error.body ?? {}
        editor.refusal = message || violationReport ? error.body : { ...error.body, message: t('generic_error') }
      }
      finally {
        editor.saving = false
      }
    },
  })
  return editor
}
