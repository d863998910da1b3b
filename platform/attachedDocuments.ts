import { userTypes } from '../app/core/constants.ts'
import type { Call } from './api.ts'
import type { Collection } from './collection.ts'
import { documentForms } from './documentForms.ts'
import { documentViews } from './documentViews.ts'
import type { DocumentRecord, DocumentVersionRecord, OrderRecord, OrderTemplateRecord, ProductionRecord, Records, SubTemplateRecord } from './records.ts'
import { mayActAs, requireRight } from './rights.ts'

/** What is attached to an order, a template or a part of one. */
export function attachedDocuments(records: Records) {
  const { documents } = records
  const view = documentViews(records)
  const forms = documentForms(records)
  const rowsOf = (ownerId: number) => documents.where(document => document.ownerId === ownerId)
  const of = (ownerId: number) => rowsOf(ownerId).map(document => view(document))

  /** The whole list comes; what it leaves out goes. */
  function save({ caller, body }: Call, ownerId: number) {
    requireRight(mayActAs(caller, userTypes.DCTX_MANAGER))
    const read = body.records('documents').map(form => forms.readDocument(caller, form, { moduleCode: 'PRD', ownerId }))
    const kept = read.map(store => store())
    rowsOf(ownerId).filter(document => !kept.includes(document)).forEach(documents.remove)
    return { results: of(ownerId) }
  }
  return { of, save }
}

interface Known {
  documents: Collection<DocumentRecord>
  documentVersions: Collection<DocumentVersionRecord>
  productions: Collection<ProductionRecord>
  subTemplates: Collection<SubTemplateRecord>
}

/** An order starts with the documents of its template, each part and each stage with its own. */
export function copyAttached({ documents, documentVersions, productions, subTemplates }: Known, template: OrderTemplateRecord, order: OrderRecord) {
  const parts = template.subTemplateIds.map(subTemplates.get)
  const runs = order.subProductionIds.map(productions.get)
  const pairs = [[template, order], ...parts.flatMap((part, index) => [[part, runs[index]!], ...part.stages.map((stage, place) => [stage, runs[index]!.stages[place]!])])]
  const owners = new Map(pairs.map(([from, to]) => [from!.id, to!.id]))
  for (const document of documents.where(({ ownerId }) => ownerId !== null && owners.has(ownerId))) {
    const versionIds = document.versionIds.map(id => documentVersions.add({ ...documentVersions.get(id), id: undefined }).id)
    documents.add({ ...document, id: undefined, ownerId: owners.get(document.ownerId!)!, versionIds, defaultVersionId: versionIds[document.versionIds.indexOf(document.defaultVersionId!)] ?? null })
  }
}
