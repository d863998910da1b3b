import type { Ref } from 'vue'
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { ProductionTemplate } from './records'
import { modules } from '@/core/constants'
import { confirm } from '@/core/dialogs/confirm'
import { t } from '@/core/texts/translationsService'
import { openAsRole } from '@/users/openAsRole'
import { deleteTemplateById, hideTemplateById, makeVisibleTemplateById } from '../PrdTemplatesService'
import * as prdTemplateModal from './prdTemplateModal'

export const openTemplate = ({ id }: ProductionTemplate) => openAsRole(modules.prd, 'template', { params: { id } })

const visibilities = {
  INSTANTIABLE: { label: 'hide_template', icon: 'fa-eye-slash', question: 'hide_template_question', send: hideTemplateById },
  HIDDEN: { label: 'make_visible_template', icon: 'fa-eye', question: 'make_visible_template_question', send: makeVisibleTemplateById },
  DRAFT: undefined,
}

/** What its menu offers; a template that can only be read can still be cloned. */
export function templateActions(template: Ref<ProductionTemplate>, events: { cloned: (clone: ProductionTemplate) => void, deleted: () => void }): Action[] {
  const { id, readOnly, visibilityStatus } = template.value
  const change = visibilities[visibilityStatus]

  const clone: Action = {
    label: 'clone_template',
    icon: 'fa-clone',
    async run() {
      const saved = await prdTemplateModal.clone(template.value)
      if (saved) events.cloned(saved)
    },
  }
  if (readOnly) return [clone]
  return [
    clone,
    ...change ? [{ label: change.label, icon: change.icon, separated: true, run: () => confirm(t(change.question), async () => template.value = await change.send(id)) }] : [],
    { label: 'edit_template', icon: 'fa-pencil', separated: true, run: async () => template.value = await prdTemplateModal.edit(template.value) ?? template.value },
    {
      label: 'delete_template',
      icon: 'fa-trash',
      async run() {
        if (await confirm(t('delete_template_question'), () => deleteTemplateById(id))) events.deleted()
      },
    },
  ]
}
