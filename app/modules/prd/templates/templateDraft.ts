import type { ProductionTemplate, TemplateDraft } from './records'
import { tIfKnown } from '@/core/texts/translationsService'
import { inOrder } from '../shared/templates/stageDraft'

const blank = (): TemplateDraft => ({ name: '', item: null, properties: [], stages: [], visibilityStatus: 'DRAFT' })

/** A clone is a template of its own; whoever can't change its source has to say where it belongs. */
const cloneOf = (source: ProductionTemplate): TemplateDraft =>
  ({ ...source, id: undefined, name: `${source.name} (${tIfKnown('copy')})`, item: source.readOnly ? null : source.item })

export function templateDraft(stored?: ProductionTemplate, isClone = false): TemplateDraft {
  if (!stored) return blank()
  return { ...isClone ? cloneOf(stored) : stored, stages: inOrder(stored.stages) }
}

/** What is saved as final can be started, unless it is hidden. */
export const asFinal = (draft: TemplateDraft): TemplateDraft =>
  ({ ...draft, visibilityStatus: draft.visibilityStatus === 'DRAFT' ? 'INSTANTIABLE' : draft.visibilityStatus })
