import type { Collection } from '../core/collection.ts'
import type {
  ProductionRecord,
  PropertyRecord,
  StageCategoryRecord,
  StageRecord,
  TemplatePropertyRecord,
  TemplateRecord,
} from '../records.ts'

/** The id of a stage begins with the id of its production, and that of a sampling with the id of its stage, so the owner can be computed from it. */
const stagesInOne = 1000
const samplingsInOne = 1_000_000
const stageIdIn = ({ id }: Pick<ProductionRecord, 'id'>, order: number) => id * stagesInOne + order
export const productionIdOf = (stageId: number) => Math.floor(stageId / stagesInOne)
export const stageIdOf = (samplingId: number) => Math.floor(samplingId / samplingsInOne)
export const samplingIdIn = ({ id, samplings }: Pick<StageRecord, 'id' | 'samplings'>) =>
  samplings.reduce((highest, sampling) => Math.max(highest, sampling.id), id * samplingsInOne) + 1

/** Copies a property of a template into a production, with empty values. */
function propertyCopy({
  id,
  name,
  valueType,
  required,
  array,
  arrayDimension,
  processCapabilityCalculationEnabled,
  enumValues,
}: TemplatePropertyRecord): PropertyRecord {
  return {
    id,
    name,
    valueType,
    required,
    array,
    arrayDimension,
    enumValues,
    templateId: id,
    values: Array.from({ length: array ? (arrayDimension ?? 1) : 1 }, () => ({ value: null })),
    processCapabilityCalculationEnabled: Boolean(array && processCapabilityCalculationEnabled),
    enumValueTemplateId: null,
    limitInferior: null,
    limitSuperior: null,
  }
}

/** The fields that a production copies from its template unchanged. */
export const planOf = ({
  id,
  name,
  description,
  theoreticalSpeed,
  rawMaterialsWarehouseId,
  manufacturedProductsWarehouseId,
}: TemplateRecord) => ({ templateId: id, name, description, theoreticalSpeed, rawMaterialsWarehouseId, manufacturedProductsWarehouseId })

/** Instantiates templates: makes productions, stages and properties as copies of theirs. */
export function productionCopies({
  templateProperties,
  stageCategories,
}: {
  templateProperties: Collection<TemplatePropertyRecord>
  stageCategories: Collection<StageCategoryRecord>
}) {
  const copies = (ids: readonly number[]) => ids.flatMap(id => templateProperties.find(id) ?? []).map(propertyCopy)

  const stagesOf = (template: Pick<TemplateRecord, 'stages'>, production: Pick<ProductionRecord, 'id'>): StageRecord[] =>
    template.stages.map(({ propertyIds, categoryId, type, itemIds = [], ...plan }, index) => ({
      ...plan,
      id: stageIdIn(production, index + 1),
      categoryId: categoryId ?? [...stageCategories][0]!.id,
      type: type ?? 'TEMPORAL',
      notes: null,
      status: 'SCHEDULED',
      startTime: null,
      endTime: null,
      plannedEndTime: null,
      completionTimestamp: null,
      expectedCompletionTimestamp: null,
      properties: copies(propertyIds),
      ipcList: [],
      breaks: [],
      samplings: [],
      noteList: [],
      itemIds: [...itemIds],
      operators: [],
    }))

  /** A production that isn't stored yet, and so has no id. */
  const productionOf = (template: TemplateRecord, lineId: number): ProductionRecord => ({
    ...planOf(template),
    id: 0,
    lineId,
    orderId: null,
    groupId: template.groupId,
    processOrder: '',
    skuId: null,
    conversionFactor: 1,
    notes: null,
    properties: copies(template.propertyIds),
    instantiated: false,
    startTime: null,
    endTime: null,
    plannedEndTime: null,
    archived: false,
    manufactured: false,
    userIds: [],
    noteList: [],
    stages: stagesOf(template, { id: 0 }),
  })

  return { copies, stagesOf, productionOf }
}
