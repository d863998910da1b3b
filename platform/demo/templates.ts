/*
 * Turns short descriptions of templates into stored records with stages, properties and ids.
 * `createTemplates` stores each template first and then lets `templateWriter` fill in its
 * properties and stages, because a new property needs the id of the template that owns it.
 * Properties are shared by name: the first template to use one creates it, and later ones get the
 * same id. Items and stage categories are looked up by group and name, so both collections must be
 * filled beforehand. `templateWriter`, `timed` and `counted` are exported so that other kinds of
 * templates can be built in the same way.
 */
import { type Collection, collection } from '../core/collection.ts'
import type { ItemRecord, StageCategoryRecord, TemplatePropertyRecord, TemplateRecord, TemplateStageRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'
import { minute } from '../core/times.ts'

/**
 * `choices` holds just the texts; `propertyIdsFor` turns them into `enumValues` with ids.
 */
type Property = Partial<Omit<TemplatePropertyRecord, 'enumValues'>> & { choices?: string[] }
/**
 * A series of numeric values, five unless stated otherwise, with the calculation of process
 * capability switched on.
 */
const measured = (arrayDimension = 5): Property => ({ valueType: 'NUMERIC', array: true, arrayDimension, processCapabilityCalculationEnabled: true })
const chosen = (...choices: string[]): Property => ({ valueType: 'ENUM', choices })

const properties: Record<string, Property> = {
  'Outer diameter': measured(),
  'Surface roughness': measured(),
  'Leak rate': measured(3),
  'Batch of material': { required: true },
  'Customer order': {},
  'Drawing': {},
  'Tool': chosen('T01', 'T02', 'T05', 'T11'),
  'Coolant checked': { ...chosen('Yes', 'No'), required: true },
  'First piece approved': { ...chosen('Yes', 'No', 'With remarks'), required: true },
  'Test pressure': { valueType: 'NUMERIC' },
  'Colour': chosen('Signal blue', 'Light grey', 'Signal red'),
  'Coating thickness': measured(3),
  'Remarks': {},
  'Delivery address': {},
  'Serial number': { required: true },
  'Inspector': {},
  'Tightening torque': measured(4),
  'Vibration': { valueType: 'NUMERIC' },
  'Leak test passed': { ...chosen('Yes', 'No'), required: true },
}

/**
 * Leaves out the fields with ids, which `stagesFor` works out from the names given here.
 */
export interface Stage extends Partial<Omit<TemplateStageRecord, 'id' | 'categoryId' | 'propertyIds' | 'ipcPropertyIds' | 'itemIds'>> {
  name: string
  category: string
  properties?: string[]
  ipc?: string[]
  /** The names of the items that the stage works on; only in orders. */
  tools?: string[]
}
interface Template extends Partial<Omit<TemplateRecord, 'stages' | 'propertyIds'>> {
  name: string
  /** The line, or the business unit. */
  place: string
  properties?: string[]
  stages?: Stage[]
}

/**
 * The duration is given in minutes and converted here. As `rest` is spread last, it can replace
 * any of the fields before it.
 */
export const timed = (name: string, category: string, minutes: number, rest: Partial<Stage> = {}): Stage =>
  ({ name, category, type: 'TEMPORAL', expectedDuration: minutes * minute, ...rest })
/**
 * The defaults are 3 percent of scrap and no `ipcOccurrences`; a stage with `ipc` sets its own
 * number through `rest`.
 */
export const counted = (name: string, expectedPiecesNumber: number, targetSpeed: number, rest: Partial<Stage> = {}): Stage => ({
  name, category: 'Production', type: 'PIECES_PRODUCTION', expectedPiecesNumber, targetSpeed, acceptableProductionScrapsPercentage: 3, ipcOccurrences: 0, ...rest,
})

const setUp = (minutes: number) => timed('Set-up', 'Set-up', minutes, { hints: 'Clean the chuck before you change the jaws.', properties: ['Tool', 'Coolant checked'] })
const control = timed('Quality control', 'Quality control', 30, { properties: ['First piece approved'] })
/**
 * The usual three stages of a turned part. `control` is one object in several templates, which
 * does no harm because `stagesFor` copies each stage before it adds an id.
 */
const turned = (pieces: number, speed: number) => [
  setUp(40), counted('Turning', pieces, speed, { ipcOccurrences: 3, ipc: ['Outer diameter', 'Surface roughness'] }), control,
]

/** The stages of a very long template, each with properties of its own. */
const pumpSteps = ['Frame', 'Shaft', 'Bearings', 'Seals', 'Impeller', 'Housing', 'Motor', 'Coupling', 'Guard', 'Wiring', 'Test run', 'Packing']
/**
 * The step is part of the name because properties are shared by name. Without it the twelve stages
 * would all refer to the same three properties.
 */
const pumpProperties = (step: string) => [`${step}: checked by`, `${step}: torque`, `${step}: result`]
// Runs when the module is loaded and adds 12 * 3 = 36 entries, so that `propertyIdsFor` finds them
// later like the ones written out above.
for (const step of pumpSteps) {
  const [who, torque, result] = pumpProperties(step)
  Object.assign(properties, { [who!]: { required: true }, [torque!]: { valueType: 'NUMERIC' }, [result!]: chosen('Good', 'Reworked', 'Rejected') })
}

/**
 * The order decides who owns a shared property: "Impeller 40 mm" comes first and so owns "Outer
 * diameter", which two more turned templates and the milled housing use as well. In the process
 * pump, index 4 ("Impeller") is the only stage that counts pieces. The others last 20 + index * 5
 * minutes, from 20 for "Frame" to 75 for "Packing", and the last two belong to quality control.
 */
const templates: Template[] = [
  { name: 'Impeller 40 mm', place: 'Turning line 1', theoreticalSpeed: 3.4, properties: ['Batch of material', 'Customer order'], stages: turned(1200, 3) },
  { name: 'Shaft 25 mm', place: 'Turning line 2', theoreticalSpeed: 1.4, properties: ['Batch of material', 'Drawing'], stages: turned(400, 1.2) },
  { name: 'Housing, milled', place: 'Milling line', theoreticalSpeed: 0.9, properties: ['Batch of material'], stages: [setUp(55), counted('Milling', 240, 0.8, { ipcOccurrences: 2, ipc: ['Outer diameter'] }), timed('Cleaning', 'Cleaning', 20)] },
  { name: 'Any turned part', place: 'Machining', theoreticalSpeed: 2, description: 'For orders without a recipe of their own.', properties: ['Drawing'], stages: turned(500, 1.8) },
  {
    name: 'Process pump, complete', place: 'Pump assembly', theoreticalSpeed: 0.3, description: 'From the frame to the packed pump, with a protocol of every step.',
    properties: ['Customer order', 'Drawing', 'Batch of material', 'Remarks'],
    stages: pumpSteps.map((step, index) => index === 4
      ? counted(step, 40, 0.25, { properties: pumpProperties(step), ipcOccurrences: 1, ipc: ['Leak rate'] })
      : timed(step, index < 10 ? 'Production' : 'Quality control', 20 + index * 5, { properties: pumpProperties(step) })),
  },
  { name: 'Dosing pump', place: 'Pump assembly', theoreticalSpeed: 0.8, stages: [counted('Assembly', 90, 0.7), timed('Test run', 'Quality control', 45, { properties: ['Test pressure'] })] },
  { name: 'Steam valve', place: 'Valve assembly', theoreticalSpeed: 1.5, properties: ['Batch of material'], stages: [timed('Set-up', 'Set-up', 15), counted('Assembly', 350, 1.2, { ipcOccurrences: 2, ipc: ['Leak rate'] })] },
  { name: 'Ball valve, first series', place: 'Valve assembly', visibilityStatus: 'DRAFT', stages: [{ name: '', category: '', type: null }] },
  { name: 'Steam valve with brass seat', place: 'Valve assembly', visibilityStatus: 'HIDDEN', stages: [counted('Assembly', 200, 1)] },
  { name: 'Powder coating', place: 'Powder coating', readOnly: true, theoreticalSpeed: 2.5, properties: ['Colour'], stages: [timed('Heating', 'Set-up', 35), counted('Coating', 600, 2.2, { ipcOccurrences: 1, ipc: ['Coating thickness'] }), timed('Cleaning', 'Cleaning', 25)] },
]

interface Known {
  items: Collection<ItemRecord>
  stageCategories: Collection<StageCategoryRecord>
}

/**
 * May find nothing; the callers decide whether that is allowed (`?.`) or a mistake in the data
 * (`!`).
 */
const itemIn = ({ items }: Known, groupId: number, name: string) => items.first(item => item.groupId === groupId && item.name === name)

/** Creates the properties and stages of templates. `lastStage` is the id before that of the first stage: each kind of template has a range of its own. */
export function templateWriter({ templateProperties, ...known }: Known & { templateProperties: Collection<TemplatePropertyRecord> }, lastStage: number) {
  type Owner = Pick<TemplateRecord, 'id' | 'groupId'>

  /** The ids of properties, by name. The first template that uses a property owns it. */
  const propertyIdsFor = (names: string[] = [], owner: Owner) => names.map((name) => {
    // The name must be a key of `properties`, otherwise this line throws. `choices` is taken out
    // here so that it doesn't end up in the stored record.
    const { choices = [], ...rest } = properties[name]!
    // A property is added only if none has this name yet. The choices get ids from 1 in their
    // order: for "Coolant checked", "Yes" is 1 and "No" is 2.
    return (templateProperties.first(property => property.name === name)
      ?? templateProperties.add({ ...rest, name, ownerTemplateId: owner.id, enumValues: choices.map((value, index) => ({ id: index + 1, value })) })).id
  })

  // Categories exist once per group, so the group of the owner has to match too. An empty or
  // unknown name gives a stage without a category, as in the draft "Ball valve, first series".
  const categoryIn = (groupId: number, name: string) => known.stageCategories.first(category => category.groupId === groupId && category.description === name)
  // Each call counts `lastStage` further, so the ids stay unique across the templates of one
  // writer: after 76_000 the first stage gets 76_001. `itemIds` appears only on stages with
  // `tools`, since spreading undefined adds nothing.
  const stagesFor = (stages: Stage[], owner: Owner): TemplateStageRecord[] =>
    stages.map(({ category, properties: ofStage, ipc, type = null, tools, ...stage }) => ({
      ...stage, type, id: ++lastStage, categoryId: categoryIn(owner.groupId, category)?.id ?? null,
      propertyIds: propertyIdsFor(ofStage, owner), ipcPropertyIds: propertyIdsFor(ipc, owner),
      ...tools && { itemIds: tools.map(name => itemIn(known, owner.groupId, name)!.id) },
    }))

  return { propertyIdsFor, stagesFor }
}

export function createTemplates(known: Known) {
  const templateProperties = collection<TemplatePropertyRecord>(67_001, () => ({
    groupId: mainGroupId, name: '', valueType: 'STRING', required: false, array: false, arrayDimension: null, processCapabilityCalculationEnabled: false,
    enumValues: [], ownerTemplateId: null,
  }))
  const stored = collection<TemplateRecord>(75_001, () => ({
    groupId: mainGroupId, itemId: 0, name: '', description: null, readOnly: false, visibilityStatus: 'INSTANTIABLE', theoreticalSpeed: null,
    rawMaterialsWarehouseId: null, manufacturedProductsWarehouseId: null, propertyIds: [], stages: [],
  }))
  // One writer serves all the templates below. A second one with the same start would hand out the
  // same stage ids again.
  const { propertyIdsFor, stagesFor } = templateWriter({ ...known, templateProperties }, 76_000)

  // The place is required and must exist in the group. The two warehouses are optional: a group
  // without "Raw materials" or "Finished goods" gets null.
  function add({ place, properties: own, stages = [], ...rest }: Template, groupId = mainGroupId) {
    const itemNamed = (name: string) => itemIn(known, groupId, name)
    const template = stored.add({
      ...rest, groupId, itemId: itemNamed(place)!.id,
      rawMaterialsWarehouseId: itemNamed('Raw materials')?.id ?? null, manufacturedProductsWarehouseId: itemNamed('Finished goods')?.id ?? null,
    })
    // Set after storing, because the properties need the id of the template as their owner. This
    // relies on `add` returning the stored record itself. The template's own properties come
    // before those of its stages, which fixes the order in which new ones are created.
    template.propertyIds = propertyIdsFor(own, template)
    template.stages = stagesFor(stages, template)
  }
  for (const template of templates) add(template)
  // The other groups have one template for each line.
  for (const line of known.items.where(item => item.type === 'LINE' && item.groupId !== mainGroupId)) {
    // The group of the line is passed on, so that the place, the warehouses and the categories are
    // searched there and not in the main group.
    add({ name: 'Standard run', place: line.name, theoreticalSpeed: 12, stages: [timed('Set-up', 'Set-up', 20), counted('Production', 5000, 10)] }, line.groupId)
  }
  return { templates: stored, templateProperties }
}
export type Templates = ReturnType<typeof createTemplates>
