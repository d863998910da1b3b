import type { Applet } from '../records'
import type { Item } from '@/items/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Edits a rule, or creates one, optionally for a preset item. */
export const edit = (applet?: Pick<Applet, 'id'>, item?: Pick<Item, 'id' | 'name'>) =>
  openDialog(() => import('./AppletDialog.vue'), { id: applet?.id, item })
