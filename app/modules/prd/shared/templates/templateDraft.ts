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

/** What the server gives anew to a template and its parts, also to those of a clone. */
const givenAnew = ['id', 'readOnly', 'documents', 'productionOrderTemplateId']
const parts = ['stages', 'subProductionTemplates']

/** What a new template has in common with its stored version, by which that is found. */
export const writtenIn = (template: object): object =>
  Object.fromEntries(
    Object.entries(template)
      .filter(([name]) => !givenAnew.includes(name))
      .map(([name, value]) => [name, parts.includes(name) ? (value as object[]).map(writtenIn) : (value as unknown)]),
  )

/** What is saved as final can be started, unless it is hidden. */
export const asFinal = <Draft extends Pick<AnyTemplate, 'visibilityStatus'>>(draft: Draft): Draft => ({
  ...draft,
  visibilityStatus: draft.visibilityStatus === 'DRAFT' ? 'INSTANTIABLE' : draft.visibilityStatus,
})
