import type { Editor } from './useEditor'
import { watch } from 'vue'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'
import { useDialog } from './dialogs'

/** Keeps the dialog until its editor has saved, also if the user closes it before; a failure is then told in a toast. */
export function followSaving(editor: () => Editor<unknown> | undefined) {
  const dialog = useDialog()
  watch(
    () => editor()?.saving ?? false,
    isSaving => {
      const refusal = editor()?.refusal
      if (!isSaving && !dialog.isOpen && refusal) showToast('error', refusal.message ?? t('generic_error'))
      dialog.setSaving(isSaving)
    },
  )
}
