import { userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { documentForms } from './documentForms.ts'
import { documentViews } from './documentViews.ts'
import type { Fields } from '../core/fields.ts'
import type { DocumentRecord, OrderRecord, OrderTemplateRecord, Records, UserRecord } from '../records.ts'
import { mayActAs, requireRight } from '../core/rights.ts'

interface Owner {
  id: number
}
/** An order or a template, with its parts and their stages: each can have documents of its own. */
export const ownersIn = (whole: Owner, parts: (Owner & { stages: Owner[] })[]): Owner[] => [
  whole,
  ...parts.flatMap(part => [part, ...part.stages]),
]

/** Documents attached to an order, an order template, or a part or stage of one. */
export function attachedDocuments(records: Records) {
  const { documents, documentVersions, productions, subTemplates } = records
  const view = documentViews(records)
  const forms = documentForms(records)
  const rowsOf = (ownerId: number) => documents.where(document => document.ownerId === ownerId)

  /** The documents of an owner. Hidden ones are left out, unless the viewer manages documents. */
  function of(ownerId: number, viewer?: UserRecord) {
    const forReader = viewer !== undefined && !viewer.roles.some(role => role === userTypes.ADMIN || role === userTypes.DCTX_MANAGER)
    return rowsOf(ownerId)
      .filter(({ hidden }) => !(forReader && hidden))
      .map(document => view(document, forReader))
  }

  /** Saves the whole list of documents: those that are missing in the request body are deleted. */
  function save({ caller, body }: Call, ownerId: number) {
    requireRight(mayActAs(caller, userTypes.DCTX_MANAGER))
    const read = body.records('documents').map(form => forms.readDocument(caller, form, { moduleCode: 'PRD', ownerId }))
    const kept = read.map(store => store())
    rowsOf(ownerId)
      .filter(document => !kept.includes(document))
      .forEach(documents.remove)
    return { results: of(ownerId, caller.user) }
  }

  /** Copies a document with its versions; both documents share the files. */
  function copy(document: DocumentRecord, ownerId: number) {
    const versionIds = document.versionIds.map(id => documentVersions.add({ ...documentVersions.get(id), id: undefined }).id)
    const defaultVersionId = versionIds[document.versionIds.indexOf(document.defaultVersionId!)] ?? null
    documents.add({ ...document, id: undefined, ownerId, versionIds, defaultVersionId })
  }

  /** Copies the documents that a form lists, as it does when a template is cloned. */
  function copyListed({ caller }: Pick<Call, 'caller'>, form: Fields, ownerId: number) {
    const listed = form.records('documents').flatMap(sent => documents.find(sent.text('id')) ?? [])
    const attached = listed.filter(document => document.groupId === caller.group.id && document.ownerId !== null)
    attached.forEach(document => copy(document, ownerId))
  }

  /** Copies the documents of a template, its parts and their stages to a new order. */
  function copyToOrder(template: OrderTemplateRecord, order: OrderRecord) {
    const parts = template.subTemplateIds.map(subTemplates.get)
    const runs = order.subProductionIds.map(productions.get)
    const copies = ownersIn(order, runs)
    ownersIn(template, parts).forEach(({ id }, index) => rowsOf(id).forEach(document => copy(document, copies[index]!.id)))
  }

  /** Deletes the documents of owners that are deleted themselves. */
  const removeOf = (owners: Owner[]) => owners.flatMap(({ id }) => rowsOf(id)).forEach(documents.remove)

  return { of, save, copyListed, copyToOrder, removeOf }
}
