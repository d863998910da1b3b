/*
 * Holds the fixed facts about production templates: their default properties, which statuses can
 * be started, and how each status is displayed. `getTemplateStatus` derives the status that the
 * other two are keyed by.
 */
import { byCode } from '@/core/byCode'
import { vrkColors } from '@/core/constants'
import type { AnyTemplate, TemplateProperty, TemplateStatus } from '../../templates/records'

/** Properties that every production and order has, shown before those of the template. */
export const defaultProperties: readonly TemplateProperty[] = [
  { name: 'Process Order', valueType: 'STRING', required: true, enumValues: [] },
  { name: 'SKU', valueType: 'STRING', required: false, enumValues: [] },
]

/** Templates with these statuses can be started. */
export const startable = ['INSTANTIABLE', 'READ_ONLY'] as const satisfies readonly TemplateStatus[]

/**
 * The function at the end builds a neutral sign that uses its argument as the label.
 */
export const statusSigns = byCode<TemplateStatus, { label: string; icon: string; color: string }>(
  {
    INSTANTIABLE: { label: 'active_template', icon: 'fa-thumbs-up', color: vrkColors.inProgress },
    READ_ONLY: { label: 'read_only_template', icon: 'fa-lock', color: vrkColors.primary },
    HIDDEN: { label: 'hidden_template_sm', icon: 'fa-eye-slash', color: vrkColors.default },
    DRAFT: { label: 'draft_template', icon: 'fa-file-text', color: vrkColors.warning },
  },
  label => ({ label, icon: 'fa-question-circle', color: vrkColors.default }),
)

/**
 * Being read-only matters only for an instantiable template: a hidden or draft one keeps its
 * status even if `readOnly` is set. As `READ_ONLY` is in `startable`, a locked template can still
 * be started.
 */
export function getTemplateStatus({ readOnly, visibilityStatus }: Pick<AnyTemplate, 'readOnly' | 'visibilityStatus'>): TemplateStatus {
  return visibilityStatus === 'INSTANTIABLE' && readOnly ? 'READ_ONLY' : visibilityStatus
}
