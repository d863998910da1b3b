import type { Editor } from './useEditor'
import { watch } from 'vue'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'
import { useDialog } from './dialogs'

/** Keeps the dialog until its editor, or each of several, has saved, also if the user closes it before; a failure is then told in a toast. */
export function followSaving(editors: () => Editor<unknown> | readonly Editor<unknown>[] | undefined) {
  const dialog = useDialog()
  watch(
    () => [editors() ?? []].flat().filter(({ saving }) => saving),
    (saving, before) => {
      const refused = before.flatMap(editor => (saving.includes(editor) ? [] : (editor.refusal ?? [])))
      if (!dialog.isOpen) {
        for (const { message, mayBeSaved } of refused) showToast('error', mayBeSaved ? t('maybe_saved') : (message ?? t('generic_error')))
      }
      dialog.setSaving(saving.length > 0)
    },
  )
}
