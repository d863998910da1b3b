import type { Applet } from '../records'
import type { Item } from '@/items/records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Writes a new rule, or changes one. With an item it is one for that. */
export const edit = (applet?: Pick<Applet, 'id'>, item?: Pick<Item, 'id' | 'name'>) =>
  openDialog(() => import('./AppletDialog.vue'), { id: applet?.id, item })
