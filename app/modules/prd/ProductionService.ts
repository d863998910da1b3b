import type { ItemId } from '@/core/ids'
import type { Role } from '@/core/records'
import type { Document } from '../dctx/records'
import type { Manufacture, Movement, MovementLine } from '../wrh/records'
import type {
  LineSensor,
  LinesQuery,
  ListedProduction,
  NewProductionInstance,
  NewSampling,
  Note,
  NoteId,
  ProductionId,
  ProductionInstance,
  ProductionLine,
  ProductionsQuery,
  Sampling,
  SamplingId,
  StageId,
  StageInstance,
} from './records'
import type { TemplateId } from './templates/records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getList, getPage, type PageQuery, post, postFor, put, putFor, putForWrapped, remove, saveFor } from '@/core/server/server'
import { normaliseDocument } from '../dctx/records'
import { normaliseMovement } from '../wrh/records'
import {
  normaliseInstance,
  normaliseLine,
  normaliseListedProduction,
  normaliseNote,
  normaliseProposal,
  normaliseStage,
} from './normalisers'

const path = (rest: string) => getModuleResourcePath(modules.prd, rest)
const instances = (rest = '') => path(`productionInstances${rest}`)

/** Returns the server's proposal for a new production from this template on this line. Nothing is stored yet. */
export const getNewInstance = (templateId: TemplateId, lineId: ItemId) =>
  get<NewProductionInstance>(instances('/newInstance'), { templateId, lineId }).then(normaliseProposal)
export const startNewInstance = (instance: NewProductionInstance) =>
  postFor<ProductionInstance>(instances(), instance).then(normaliseInstance)
export const editPrdInstance = (instance: Pick<ProductionInstance, 'id'>) =>
  putFor<ProductionInstance>(instances('/:id'), instance, { id: instance.id }).then(normaliseInstance)
export const editStageInstance = (instanceId: ProductionId, stage: StageInstance) =>
  putFor<StageInstance>(instances('/:instanceId/stages/:id'), stage, { instanceId, id: stage.id }).then(normaliseStage)

export const getInstances = (page?: PageQuery, filter?: ProductionsQuery) =>
  getPage<ListedProduction>(instances(), page, filter).then(eachRow(normaliseListedProduction))
export const getInstanceById = (id: ProductionId) => get<ProductionInstance>(instances('/:id'), { id }).then(normaliseInstance)
export const deleteInstanceById = (id: ProductionId) => remove(instances('/:id'), { id })

export const getLines = (page?: PageQuery, filter?: LinesQuery) =>
  getPage<ProductionLine>(path('lines'), page, filter).then(eachRow(normaliseLine))
export const getLineById = (id: ItemId) => get<ProductionLine>(path('lines/:id'), { id }).then(normaliseLine)
/** Returns only the fields that a card shows. */
export const getLineShortInfoById = (id: ItemId) => get<ProductionLine>(path('lines/:id'), { id, shortInfo: true }).then(normaliseLine)
export const setLineSensors = (id: ItemId, sensors: Pick<LineSensor, 'id' | 'samplingSpeed' | 'productionSensorType'>[]) =>
  putForWrapped<{ sensors: LineSensor[] }>(path('lines/:id/sensors'), { sensors }, { sensors: [] }, { id })

export const savePieceSampling = (sampling: NewSampling) => postFor<Sampling>(path('pieceSamplings'), sampling)
export const updatePieceSampling = (sampling: Sampling & { id: SamplingId }) =>
  putFor<Sampling>(path('pieceSamplings/:id'), sampling, { id: sampling.id })
export const deletePieceSamplingById = (id: SamplingId) => remove(path('pieceSamplings/:id'), { id })

const step = (name: string) => (id: ProductionId, stageId: StageId) => post(instances(`/:id/${name}`), { stageId }, { id })
export const pauseProduction = step('pause')
export const resumeProduction = step('resume')
/** Moves on to the next stage, or ends the production if this is its last one. */
export const nextStage = step('nextStage')
export const moveToLine = (id: ProductionId, lineId: ItemId) => put(instances('/:id/line'), { lineId }, { id })

const notes = () => instances('/:prdInstanceId/notes')
export const getNotes = (prdInstanceId: ProductionId, page?: PageQuery) =>
  getPage<Note>(notes(), page, {}, { prdInstanceId }).then(eachRow(normaliseNote))
export const saveNote = (prdInstanceId: ProductionId, note: Partial<Note>) => saveFor<Note>(notes(), note, { prdInstanceId })
export const deleteNote = (prdInstanceId: ProductionId, id: NoteId) => remove(`${notes()}/:id`, { prdInstanceId, id })

const stageNotes = () => instances('/:prdInstanceId/stages/:stageId/notes')
export const getStageNotes = (prdInstanceId: ProductionId, stageId: StageId, page?: PageQuery) =>
  getPage<Note>(stageNotes(), page, {}, { prdInstanceId, stageId }).then(eachRow(normaliseNote))
export const saveStageNote = (prdInstanceId: ProductionId, stageId: StageId, note: Partial<Note>) =>
  saveFor<Note>(stageNotes(), note, { prdInstanceId, stageId })
export const deleteStageNote = (prdInstanceId: ProductionId, stageId: StageId, id: NoteId) =>
  remove(`${stageNotes()}/:id`, { prdInstanceId, stageId, id })

/** The roles that may start productions. */
export const getInstantiationRoles = () => getList<Role>(path('instantiationRoles'))
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)

export const getProductionDocuments = (prdInstanceId: ProductionId, page?: PageQuery) =>
  getPage<Document>(instances('/:prdInstanceId/documents'), page, {}, { prdInstanceId }).then(eachRow(normaliseDocument))
export const getStageDocuments = (prdInstanceId: ProductionId, stageId: StageId, page?: PageQuery) =>
  getPage<Document>(instances('/:prdInstanceId/stages/:stageId/documents'), page, {}, { prdInstanceId, stageId }).then(
    eachRow(normaliseDocument),
  )

export const prodMovements = (id: ProductionId, movements: MovementLine[]) => post(instances('/:id/movements'), { movements }, { id })
export const getMovements = (id: ProductionId, page?: PageQuery) =>
  getPage<Movement>(instances('/:id/movements'), page, {}, { id }).then(eachRow(normaliseMovement))
/** Books the materials used and the products made. */
export const saveManufacture = (id: ProductionId, manufacture: Manufacture) =>
  post(instances('/:id/manufacturedProductsMovements'), manufacture, { id })
