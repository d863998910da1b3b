import type { GroupVrkId } from '@/core/ids'
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { Item } from './records'
import { confirm } from '@/core/dialogs/confirm'
import { holds } from '@/core/session/permissions'
import { t } from '@/core/texts/translationsService'
import * as associateUserModal from './associateUserModal'
import * as downloadQrcodeModal from './downloadQrcodeModal'
import * as itemModal from './itemModal'
import { deleteItemById } from './ItemsService'

/** Actions for administrators, in the order of the menu. */
const changes = [
  { label: 'add_sub_item', icon: 'fa-plus' },
  { label: 'clone_branch', icon: 'fa-clone' },
  { label: 'edit_item', icon: 'fa-pencil' },
  { label: 'delete_item', icon: 'fa-trash' },
  { label: 'associate_users', icon: 'fa-users', separated: true },
] as const

/** Menu actions of an item; `offered` contains those for administrators that the view supports. */
export function itemActions(item: Item, offered: Partial<Record<(typeof changes)[number]['label'], () => unknown>>): Action[] {
  const forAdmins = changes.flatMap(change => {
    const run = holds('ADMIN') && offered[change.label]
    return run ? { ...change, run } : []
  })
  return [
    ...forAdmins,
    { label: 'download_qr_code', icon: 'fa-qrcode', run: () => downloadQrcodeModal.openItems(item), separated: forAdmins.length > 0 },
    { label: 'download_ar_marker', icon: 'fa-cube', run: () => downloadQrcodeModal.openArItems(item) },
  ]
}

/** Creates an item below another one, then edits its users. */
export async function addSubItem(parent: Item, customerId?: GroupVrkId | null) {
  const added = await itemModal.edit(null, parent.id, customerId)
  if (added) await associateUserModal.edit(added.id, customerId)
  return added
}

export const deleteItem = ({ id }: Item, hasSubItems: boolean) =>
  confirm(t('delete_item_question'), () => deleteItemById(id), { warn: hasSubItems ? t('item_children_warning') : undefined })
