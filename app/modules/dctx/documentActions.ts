import type { Action } from '@/core/views/ActionsMenu.vue'
import type { Document } from './records'
import { confirm } from '@/core/dialogs/confirm'
import { holds } from '@/core/session/permissions'
import { t } from '@/core/texts/translationsService'
import * as chooseFileModal from './chooseFileModal'
import * as documentModal from './documentModal'
import { deleteDocumentById, hideDocument, makeVisibleDocument } from './DocumentsService'
import { defaultVersionOf } from './documentUtils'

/** Whether documents can be edited on the current page. */
export const isManaged = () => holds('ADMIN') || holds('ROUTE.DCTX.DCTX_DOCUMENT_MANAGER')

/** Returns the file of the default version; asks if there are several. */
export async function chooseFile(document: Document) {
  const files = defaultVersionOf(document)?.files ?? []
  return files.length === 1 ? files[0] : chooseFileModal.open(files)
}

interface Handlers {
  /** Called with the changed document. */
  change: (document: Document) => unknown
  remove: () => unknown
}

/** Menu actions for document managers. */
export function documentActions(document: Document, { change, remove }: Handlers): Action[] {
  if (!isManaged()) return []
  const [label, icon, send] = document.hidden
    ? (['make_visible_document', 'fa-eye', makeVisibleDocument] as const)
    : (['hide_document', 'fa-eye-slash', hideDocument] as const)
  return [
    {
      label,
      icon,
      async run() {
        let saved: Document | undefined
        if ((await confirm(t(`${label}_question`), async () => (saved = await send(document.id)))) && saved) change(saved)
      },
    },
    {
      label: 'edit_document',
      icon: 'fa-pencil',
      separated: true,
      async run() {
        const saved = await documentModal.open(document.id)
        if (saved) change(saved)
      },
    },
    {
      label: 'delete_document',
      icon: 'fa-trash',
      async run() {
        if (await confirm(t('delete_document_question'), () => deleteDocumentById(document.id))) remove()
      },
    },
  ]
}
