import { userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { documentForms } from './documentForms.ts'
import { documentViews } from './documentViews.ts'
import type { Fields } from '../core/fields.ts'
import type { DocumentRecord, OrderRecord, OrderTemplateRecord, Records, UserRecord } from '../records.ts'
import { mayActAs, requireRight } from '../core/rights.ts'

/** What is attached to an order, a template or a part of one. */
export function attachedDocuments(records: Records) {
  const { documents, documentVersions, productions, subTemplates } = records
  const view = documentViews(records)
  const forms = documentForms(records)
  const rowsOf = (ownerId: number) => documents.where(document => document.ownerId === ownerId)

  /** For a viewer who doesn't look after documents, what is hidden stays out. */
  function of(ownerId: number, viewer?: UserRecord) {
    const forReader = viewer !== undefined && !viewer.roles.some(role => role === userTypes.ADMIN || role === userTypes.DCTX_MANAGER)
    return rowsOf(ownerId).filter(({ hidden }) => !(forReader && hidden)).map(document => view(document, forReader))
  }

  /** The whole list comes; what it leaves out goes. */
  function save({ caller, body }: Call, ownerId: number) {
    requireRight(mayActAs(caller, userTypes.DCTX_MANAGER))
    const read = body.records('documents').map(form => forms.readDocument(caller, form, { moduleCode: 'PRD', ownerId }))
    const kept = read.map(store => store())
    rowsOf(ownerId).filter(document => !kept.includes(document)).forEach(documents.remove)
    return { results: of(ownerId, caller.user) }
  }

  /** The copy has versions of its own, on the same files. */
  function copy(document: DocumentRecord, ownerId: number) {
    const versionIds = document.versionIds.map(id => documentVersions.add({ ...documentVersions.get(id), id: undefined }).id)
    const defaultVersionId = versionIds[document.versionIds.indexOf(document.defaultVersionId!)] ?? null
    documents.add({ ...document, id: undefined, ownerId, versionIds, defaultVersionId })
  }

  /** The form of a clone lists the documents of its original. */
  function copyListed({ caller }: Pick<Call, 'caller'>, form: Fields, ownerId: number) {
    const listed = form.records('documents').flatMap(sent => documents.find(sent.text('id')) ?? [])
    const attached = listed.filter(document => document.groupId === caller.group.id && document.ownerId !== null)
    attached.forEach(document => copy(document, ownerId))
  }

  /** An order starts with the documents of its template, each part and each stage with its own. */
  function copyToOrder(template: OrderTemplateRecord, order: OrderRecord) {
    const parts = template.subTemplateIds.map(subTemplates.get)
    const runs = order.subProductionIds.map(productions.get)
    const ownersIn = (whole: { id: number }, runs: { id: number, stages: { id: number }[] }[]) => [whole, ...runs.flatMap(run => [run, ...run.stages])]
    const copies = ownersIn(order, runs)
    ownersIn(template, parts).forEach(({ id }, index) => rowsOf(id).forEach(document => copy(document, copies[index]!.id)))
  }
  return { of, save, copyListed, copyToOrder }
}
