import type {
  Break,
  InstanceProperty,
  IpcEntry,
  ListedProduction,
  NewProductionInstance,
  Note,
  ProductionInstance,
  ProductionLine,
  PropertyValue,
  Run,
  Sampling,
  StageInstance,
} from './records'
import type { ProductionTemplate, SkuPropertyLimit, TemplateProperty, TemplateStage } from './templates/records'
import { vrkColors } from '@/core/constants'
import { type Normalise, normaliser } from '@/core/server/normalise'
import { normaliseSku } from '@/items/records'
import { normaliseDocument } from '../dctx/records'
import { countsPieces, inOrder } from './shared/templates/stageDraft'

export const normaliseTemplateProperty = normaliser<TemplateProperty>({ name: '', valueType: null, enumValues: [] })
export const normaliseProperty = normaliser<InstanceProperty>(
  { name: '', values: [], enumValues: [] },
  { values: normaliser<PropertyValue>({ value: null }) },
)
export const normaliseNote = normaliser<Note>({ content: '', user: { firstName: '', surname: '', imageId: null } })
const normaliseSampling = normaliser<Sampling>({ id: null, lastModifiedValue: null })

/** Stages that count pieces need `ipcOccurrences`, even if 0. */
function withControls<Stage extends Pick<TemplateStage, 'type' | 'ipcOccurrences'>>(stage: Stage): Stage {
  if (countsPieces(stage)) stage.ipcOccurrences ??= 0
  return stage
}

const completeStage = normaliser<StageInstance>(
  {
    name: '',
    category: { description: '', color: '' },
    categoryDescription: '',
    color: vrkColors.primary,
    type: null,
    startTime: null,
    endTime: null,
    expectedEndTime: null,
    plannedEndTime: null,
    completionTimestamp: null,
    expectedCompletionTimestamp: null,
    currentPiecesNumber: null,
    currentScrapsNumber: null,
    expectedCurrentPiecesNumber: null,
    properties: [],
    ipcProperties: [],
    ipcList: [],
    breaks: [],
    goodPiecesSamplings: [],
    scrapsSamplings: [],
    editableGoodPiecesSamplings: [],
    editableScrapsSamplings: [],
    noteList: [],
  },
  {
    properties: normaliseProperty,
    ipcProperties: normaliseTemplateProperty,
    ipcList: normaliser<IpcEntry>({ properties: [] }, { properties: normaliseProperty }),
    breaks: normaliser<Break>({ endTime: null }),
    goodPiecesSamplings: normaliseSampling,
    scrapsSamplings: normaliseSampling,
    editableGoodPiecesSamplings: normaliseSampling,
    editableScrapsSamplings: normaliseSampling,
    noteList: normaliseNote,
    documents: normaliseDocument,
  },
)
export const normaliseStage: Normalise<StageInstance> = stage => {
  stage.color ||= vrkColors.primary
  return withControls(completeStage(stage))
}

/** Defaults shared by proposals and stored productions. */
const emptyPlan = {
  name: '',
  processOrder: '',
  sku: null,
  properties: [],
  rawMaterialsWarehouse: null,
  manufacturedProductsWarehouse: null,
  theoreticalSpeed: null,
  stages: [],
}
const partsOfPlan = { sku: normaliseSku, properties: normaliseProperty, stages: normaliseStage }
export const normaliseProposal = normaliser<NewProductionInstance>({ ...emptyPlan, line: { name: '' } }, partsOfPlan)

export const normaliseRun = normaliser<Run>(
  {
    ...emptyPlan,
    currentStage: null,
    startTime: null,
    endTime: null,
    expectedEndTime: null,
    plannedEndTime: null,
    oee: null,
    users: [],
    requestIds: [],
    currentRequestId: null,
    noteList: [],
  },
  { ...partsOfPlan, currentStage: normaliseStage, noteList: normaliseNote },
)

/** Productions that belong to an order have no line. */
export const normaliseInstance: Normalise<ProductionInstance> = production => {
  production.line ??= { name: '-' }
  production.productMovementsCompleted ??= null
  return normaliseRun(production)
}
export const normaliseListedProduction = normaliser<ListedProduction>({
  name: '',
  processOrder: '',
  currentStatus: '',
  endTime: null,
  plannedEndTime: null,
  productMovementsCompleted: null,
  skuCode: null,
  line: { name: '-' },
})

const completeLine = normaliser<ProductionLine>({ name: '', sensors: [], currentProductionInstance: null, noWorkStartTime: null })
export const normaliseLine: Normalise<ProductionLine> = line => {
  // The server omits the line of a production inside the line's own response.
  if (line.currentProductionInstance) normaliseInstance(line.currentProductionInstance).line = { id: line.id, name: line.name }
  return completeLine(line)
}

const completeTemplateStage = normaliser<TemplateStage>(
  { name: '', category: null, type: null, properties: [], ipcProperties: [] },
  { properties: normaliseTemplateProperty, ipcProperties: normaliseTemplateProperty },
)
export const normaliseTemplateStage: Normalise<TemplateStage> = stage => withControls(completeTemplateStage(stage))
const completeTemplate = normaliser<ProductionTemplate>(
  { name: '', item: { name: '' }, properties: [], stages: [] },
  { properties: normaliseTemplateProperty, stages: normaliseTemplateStage },
)
export const normaliseTemplate: Normalise<ProductionTemplate> = template => {
  template.stages = inOrder(completeTemplate(template).stages)
  return template
}

type Limits = Pick<SkuPropertyLimit, 'limitInferior' | 'limitSuperior'>
export const normaliseLimits = normaliser<{ properties: Limits[] }>(
  { properties: [] },
  { properties: normaliser<Limits>({ limitInferior: null, limitSuperior: null }) },
)
