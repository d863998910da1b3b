import type { Item } from './records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Copies an item with everything beneath it to another place; the answer is the copy. */
export const open = ({ id }: Pick<Item, 'id'>) => openDialog(() => import('./CloneBranchDialog.vue'), { id })
