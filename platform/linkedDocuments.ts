import { userTypes } from '../app/core/constants.ts'
import type { Call } from './api.ts'
import { documentForms } from './documentForms.ts'
import { documentViews } from './documentViews.ts'
import type { Fields } from './fields.ts'
import type { Records } from './records.ts'
import { mayActAs, ownRecord, requireRight } from './rights.ts'

/** An order, a production, a stage, or one of their templates. */
interface Place {
  documentIds: number[]
}

/** Documents that belong to productions. Orders share those of their template until somebody changes them there. */
export function linkedDocuments(records: Records) {
  const { documents, orders, orderTemplates, productions, subTemplates } = records
  const view = documentViews(records)
  const forms = documentForms(records)

  const documentsOf = ({ documentIds }: Place) => documentIds.flatMap(id => documents.find(id) ?? []).map(document => view(document))

  const withStages = <Owner extends Place & { stages: Place[] }>(owner: Owner): Place[] => [owner, ...owner.stages]
  const places = () => [...orders, ...orderTemplates, ...[...productions, ...subTemplates].flatMap(withStages)]

  /** Whether a form brings back what it was given. */
  function isUntouched(form: Fields, id: number) {
    const { name, versions } = view(documents.get(id))
    const filesIn = (version?: Fields) => version?.records('files').map(file => file.text('id')).join()
    return Object.keys(name).every(language => form.record('name').text(language) === name[language])
      && versions.every((version, index) => filesIn(form.records('versions')[index]) === version.files.map(file => file.id).join())
  }

  /** The whole list of one place; what nothing else refers to goes with its last link. */
  function save({ caller, body }: Call, place: Place) {
    requireRight(mayActAs(caller, userTypes.DCTX_MANAGER))
    const elsewhere = new Set(places().filter(other => other !== place).flatMap(({ documentIds }) => documentIds))
    const isOwn = (id: number) => documents.find(id)?.moduleCode === 'PRD' && !elsewhere.has(id)
    const former = place.documentIds
    place.documentIds = body.records('documents').map((form) => {
      const id = form.number('id')
      const known = id === null ? undefined : ownRecord(caller, documents, id)
      if (known && !isOwn(known.id) && isUntouched(form, known.id)) return known.id
      return forms.saveDocument(caller, form, 'PRD', known !== undefined && !isOwn(known.id)).id
    })
    for (const id of former) if (!place.documentIds.includes(id) && isOwn(id)) documents.remove(documents.get(id))
    return { results: documentsOf(place) }
  }

  return { documentsOf, save }
}
