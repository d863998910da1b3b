/*
 * Builds the menu entries of one template as plain action objects whose `run` does the work later.
 * Edit and visibility changes write the returned template back into the shared ref, while cloning
 * and deletion are passed on through `events`, as they don't change the template shown. Requests
 * and dialogs come from the given kind, so the same menu serves each kind of template.
 */
import type { Ref } from 'vue'
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { AnyTemplate } from '../../templates/records'
import type { TemplateKind } from './templateKind'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'

const visibilities = {
  INSTANTIABLE: { label: 'hide_template', icon: 'fa-eye-slash', question: 'hide_template_question', send: 'hideTemplateById' },
  HIDDEN: { label: 'make_visible_template', icon: 'fa-eye', question: 'make_visible_template_question', send: 'makeVisibleTemplateById' },
  DRAFT: undefined,
} as const

/** The menu of a template. Read-only templates can only be cloned. */
export function templateActions<Template extends AnyTemplate>(
  template: Ref<Template>,
  { service, modal }: TemplateKind<Template>,
  events: { cloned: (clone: Template) => void; deleted: () => void },
): Action[] {
  // These are read once, when the menu is built. After the ref changes, the list has to be built
  // again to match the new status.
  const { id, readOnly, visibilityStatus } = template.value
  // A draft gets undefined here, so its menu has neither hide nor show.
  const change = visibilities[visibilityStatus]

  const clone: Action = {
    label: 'clone_template',
    icon: 'fa-clone',
    async run() {
      const saved = await modal.clone(template.value)
      if (saved) events.cloned(saved)
    },
  }
  if (readOnly) return [clone]
  return [
    clone,
    ...(change
      ? [
          {
            label: change.label,
            icon: change.icon,
            separated: true,
            run: () =>
              confirm(t(change.question), async () => (template.value = await service[change.send](id)), {
                // Fetches the template again and compares it with the status from before the
                // change. The fetched template also lands in the ref, whatever the comparison
                // gives.
                isDone: async () => (template.value = await service.getTemplateById(id)).visibilityStatus !== visibilityStatus,
              }),
          },
        ]
      : []),
    {
      label: 'edit_template',
      icon: 'fa-pencil',
      separated: true,
      async run() {
        const saved = await modal.edit(template.value)
        // A dialog that returns undefined leaves the present template in place.
        if (saved) template.value = saved
      },
    },
    {
      label: 'delete_template',
      icon: 'fa-trash',
      async run() {
        if (await confirm(t('delete_template_question'), () => service.deleteTemplateById(id))) events.deleted()
      },
    },
  ]
}
