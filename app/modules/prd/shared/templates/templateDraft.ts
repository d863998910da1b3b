import type { AnyTemplate, DraftOf } from '../../templates/records'
import { tIfKnown } from '@/core/texts/translationsService'

/** A clone is a record of its own; what it is made of comes along. */
export const cloneOf = <Source extends { id?: unknown; name: string }>(source: Source): Omit<Source, 'id'> & { id?: undefined } => ({
  ...source,
  id: undefined,
  name: `${source.name} (${tIfKnown('copy')})`,
})

/** Whoever can't change a template has to say where its clone belongs. */
export const templateDraft = <Template extends AnyTemplate>(stored: Template, isClone: boolean) =>
  (isClone ? { ...cloneOf(stored), item: stored.readOnly ? null : stored.item } : stored) as DraftOf<Template>

/** What is saved as final can be started, unless it is hidden. */
export const asFinal = <Draft extends Pick<AnyTemplate, 'visibilityStatus'>>(draft: Draft): Draft => ({
  ...draft,
  visibilityStatus: draft.visibilityStatus === 'DRAFT' ? 'INSTANTIABLE' : draft.visibilityStatus,
})
