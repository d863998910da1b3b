import type { Item } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Copies an item with its descendants to another place; resolves to the copy. */
export const open = ({ id }: Pick<Item, 'id'>) => openDialog(() => import('./CloneBranchDialog.vue'), { id })
