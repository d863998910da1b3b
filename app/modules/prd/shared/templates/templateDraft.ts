import type { AnyTemplate, DraftOf } from '../../templates/records'
import { tIfKnown } from '@/core/texts/translationsService'

/** A copy without an id; its parts are included. */
export const cloneOf = <Source extends { id?: unknown; name: string }>(source: Source): Omit<Source, 'id'> & { id?: undefined } => ({
  ...source,
  id: undefined,
  name: `${source.name} (${tIfKnown('copy')})`,
})

/** The clone of a read-only template needs another place, which the user has to choose. */
export const templateDraft = <Template extends AnyTemplate>(stored: Template, isClone: boolean) =>
  (isClone ? { ...cloneOf(stored), item: stored.readOnly ? null : stored.item } : stored) as DraftOf<Template>

/** Fields that the server sets anew, also in the parts of a clone. */
const serverFields = ['id', 'readOnly', 'documents', 'productionOrderTemplateId']
const parts = ['stages', 'subProductionTemplates']

/** The fields that a new template shares with its stored version, to find it there. */
export const comparableFields = (template: object): object =>
  Object.fromEntries(
    Object.entries(template)
      .filter(([name]) => !serverFields.includes(name))
      .map(([name, value]) => [name, parts.includes(name) ? (value as object[]).map(comparableFields) : (value as unknown)]),
  )

/** A draft that is saved as final becomes visible; a hidden template stays hidden. */
export const asFinal = <Draft extends Pick<AnyTemplate, 'visibilityStatus'>>(draft: Draft): Draft => ({
  ...draft,
  visibilityStatus: draft.visibilityStatus === 'DRAFT' ? 'INSTANTIABLE' : draft.visibilityStatus,
})
