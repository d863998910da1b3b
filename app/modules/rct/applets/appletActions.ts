/*
 * Builds the menu of one rule: edit, delete, and either deactivate or activate depending on its
 * current state. The actions report back through `changed` or `deleted`, so the caller has to
 * update what it shows.
 */
import type { Applet } from '../records'
import type { Action } from '@/core/views/ActionsMenu.vue'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'
import { activate, deactivate, deleteAppletById } from '../AppletService'
import * as rctAppletModal from '../wizard/rctAppletModal'

/** Menu actions of a rule. */
export function appletActions(
  applet: Applet,
  { changed, deleted }: { changed: (applet: Applet, isSaved?: boolean) => void; deleted: () => void },
): Action[] {
  const { id, active } = applet
  return [
    {
      label: 'edit_applet',
      icon: 'fa-pencil',
      // Without a saved rule from the dialog nothing is reported.
      async run() {
        const saved = await rctAppletModal.edit(applet)
        if (saved) changed(saved, true)
      },
    },
    { label: 'delete_applet', icon: 'fa-trash', run: () => confirm(t('delete_applet_question'), () => deleteAppletById(id).then(deleted)) },
    active
      ? {
          label: 'deactivate',
          icon: 'fa-ban',
          // The callback runs only after the request has succeeded and gets a copy, so `applet`
          // itself keeps its former state.
          run: () => confirm(t('deactivate_applet_question'), () => deactivate(id).then(() => changed({ ...applet, active: false }))),
        }
      : {
          label: 'activate',
          icon: 'fa-check',
          run: () => confirm(t('activate_applet_question'), () => activate(id).then(() => changed({ ...applet, active: true }))),
        },
  ]
}
