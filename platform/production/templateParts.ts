/*
 * Reads stages from request bodies into records, turns records back into answers, and serves the
 * routes that add, change, remove and move a single stage. The order of stages is kept only as
 * their position in the owner's stages array: a sequence number in a request just picks a
 * position, and the one in an answer is counted from it. Reading a stage also stores its
 * properties at once, so the checks for faults and for names already taken have to run before it.
 */
import type { TemplateStage } from '../../app/modules/prd/templates/records.ts'
import { stageTypes } from '../../app/modules/prd/templates/records.ts'
import type { Api, Call } from '../core/api.ts'
import type { Fields } from '../core/fields.ts'
import { attachedDocuments } from '../documents/attachedDocuments.ts'
import { categoryView, productionViews } from './productionViews.ts'
import type { Records, Sent, TemplateStageRecord } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseForm, requiredField } from '../core/refusal.ts'
import { templatePropertyForms } from './templateProperties.ts'

const atLeastOne: Message = { en: 'At least one stage is needed.', it: 'Serve almeno una fase.' }

/** Inserts an entry into a list at a position, counted from 1; without a position it comes last. */
export const placedAt = <Entry>(others: Entry[], entry: Entry, order: number | null) =>
  others.toSpliced(order === null ? others.length : Math.max(0, order - 1), 0, entry)

/** Sorts the stages in a request body by their sequence number. */
export const inOrder = (sent: Fields[]) =>
  sent.toSorted((one, other) => (one.number('sequenceOrderNumber') ?? 0) - (other.number('sequenceOrderNumber') ?? 0))

/** The owner of stages and properties: a production template, or a part of an order template. */
interface Owner {
  id: number
  groupId: number
  /**
   * Changes assign a new array here, so an owner has to be the stored record itself; with a copy,
   * a change would be lost.
   */
  stages: TemplateStageRecord[]
}

/** Stages and properties of templates, for production templates and order templates alike. */
export function templateParts(records: Records, now: () => number) {
  const { items, stageCategories, subTemplates, templates } = records
  const { propertiesBy } = productionViews(records, now)
  const { readProperties, requireFreeNames } = templatePropertyForms(records)

  // Takes the ids of the category and the properties out of the record and puts the records they
  // stand for in their place. The index has to be the stage's position in its owner's list, as the
  // number shown is that index plus 1.
  const stageView = ({ categoryId, propertyIds, ipcPropertyIds, ...stage }: TemplateStageRecord, index: number): Sent<TemplateStage> => {
    const category = stageCategories.find(categoryId)
    return {
      ...stage,
      sequenceOrderNumber: index + 1,
      category: category ? categoryView(category) : null,
      properties: propertiesBy(propertyIds),
      ipcProperties: propertiesBy(ipcPropertyIds),
    }
  }

  // Remembers the last id given out, so that the id of a deleted stage isn't used again: if 76,011
  // was given and its stage is gone, the next is still 76,012.
  let lastStage = 76_000
  const highestStage = () => Math.max(lastStage, ...[...templates, ...subTemplates].flatMap(({ stages }) => stages.map(({ id }) => id)))

  // Builds a record but doesn't put it into the owner's list; that is left to place or to the
  // caller of readStages. A known stage keeps its id. Items are read only if the form has them,
  // and those that don't exist or belong to another group are dropped.
  function readStage(form: Fields, owner: Pick<Owner, 'id' | 'groupId'>, known?: TemplateStageRecord): TemplateStageRecord {
    const type = Object.values(stageTypes).find(code => code === form.text('type')) ?? null
    // Each type clears the numbers that don't apply to it: TEMPORAL keeps the duration but no
    // piece counts, PIECES_PRODUCTION the reverse. Any other type, and null in a draft, keeps
    // both.
    const [isTimed, isCounted] = [type !== 'PIECES_PRODUCTION', type !== 'TEMPORAL']
    return {
      id: known?.id ?? (lastStage = highestStage() + 1),
      name: form.text('name').trim(),
      description: form.text('description') || null,
      hints: form.text('hints') || null,
      categoryId: form.record('category').number('id'),
      type,
      expectedDuration: isTimed ? form.number('expectedDuration') : null,
      expectedPiecesNumber: isCounted ? form.number('expectedPiecesNumber') : null,
      acceptableProductionScrapsPercentage: form.number('acceptableProductionScrapsPercentage'),
      targetSpeed: isCounted ? form.number('targetSpeed') : null,
      ipcOccurrences: isCounted ? form.number('ipcOccurrences') : null,
      propertyIds: readProperties(form.records('properties'), owner),
      ipcPropertyIds: readProperties(form.records('ipcProperties'), owner),
      ...(form.has('items') && {
        itemIds: form
          .records('items')
          .flatMap(sent => items.find(sent.text('id')) ?? [])
          .filter(({ groupId }) => groupId === owner.groupId)
          .map(({ id }) => id),
      }),
    }
  }
  const stageFaults = (form: Fields) =>
    Object.fromEntries(
      [
        ['name', form.text('name').trim()],
        ['category', form.record('category').text('id')],
        ['type', form.text('type')],
      ]
        .filter(([, value]) => !value)
        .map(([field]) => [field, [requiredField]]),
    )

  // An empty object means that there are no faults. Faults are merged by field, so two stages
  // without a name give a single entry for the name.
  const faultsIn = (stages: Fields[]): ReturnType<typeof stageFaults> =>
    stages.length ? Object.assign({}, ...stages.map(stageFaults)) : { stages: [atLeastOne] }

  /** Reads all stages of a template in a request body; existing stages keep their ids. */
  const readStages = (sent: Fields[], owner: Owner) =>
    inOrder(sent).map(form =>
      readStage(
        form,
        owner,
        owner.stages.find(({ id }) => String(id) === form.text('id')),
      ),
    )

  const stageIn = ({ stages }: Owner, id: string) => stages.find(stage => String(stage.id) === id) ?? refuseAsMissing()
  // Serves new and existing stages alike: an existing one is taken out first, so the order counts
  // positions among the other stages.
  function place(owner: Owner, stage: TemplateStageRecord, order: number | null) {
    owner.stages = placedAt(
      owner.stages.filter(({ id }) => id !== stage.id),
      stage,
      order,
    )
    return stage
  }

  /** Registers the routes for single stages of a template. */
  function serveStages(
    { post, put, delete: remove }: Api,
    path: 'productionTemplates' | 'subProductionTemplates',
    ownerAt: (call: Call<'id'>) => Owner,
    { keepsOne = false, view = stageView }: { keepsOne?: boolean; view?: (stage: TemplateStageRecord, index: number) => object } = {},
  ) {
    function save(call: Call<'id'>, id?: string) {
      const owner = ownerAt(call)
      const faults = stageFaults(call.body)
      if (Object.keys(faults).length) refuseForm(faults)
      // Has to come before readStage, which stores properties right away; a refusal after it would
      // leave them behind.
      requireFreeNames(call.body, owner)
      // An unknown stage id is refused while the arguments are evaluated, so before readStage
      // stores anything. A body without a sequence number puts the stage last, even one that stood
      // elsewhere.
      const stage = place(owner, readStage(call.body, owner, id ? stageIn(owner, id) : undefined), call.body.number('sequenceOrderNumber'))
      return view(stage, owner.stages.indexOf(stage))
    }
    post(`${path}/:id/stages`, call => save(call))
    put(`${path}/:id/stages/:stageId`, call => save(call, call.params.stageId))
    remove(`${path}/:id/stages/:stageId`, call => {
      const owner = ownerAt(call)
      const stage = stageIn(owner, call.params.stageId)
      if (keepsOne && owner.stages.length === 1) refuse(400, 112, atLeastOne)
      owner.stages = owner.stages.filter(other => other !== stage)
      attachedDocuments(records).removeOf([stage])
    })
    for (const [move, by] of [
      ['up', -1],
      ['down', 1],
    ] as const) {
      put(`${path}/:id/stages/:stageId/${move}`, call => {
        const owner = ownerAt(call)
        const stage = stageIn(owner, call.params.stageId)
        // The order is the current place, counted from 1, plus the step. In a list A, B, C, moving
        // A down gives 0 + 1 + 1 = 2, hence B, A, C. At either end the stage stays where it is:
        // moving A up gives 0, which placedAt raises to the first index, and moving C down gives
        // 4, which toSpliced cuts to the end.
        place(owner, stage, owner.stages.indexOf(stage) + 1 + by)
      })
    }
  }

  return { stageView, readProperties, requireFreeNames, readStages, faultsIn, serveStages }
}
