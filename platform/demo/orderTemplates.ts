/*
 * Holds the order templates as a compact table and turns it into linked records in three new
 * collections: tags, sub-templates and templates. The rows describe their stages with `timed`,
 * `counted` and a few local shorthands, and name places, tags and properties by text.
 * `createOrderTemplates` replaces these texts with ids. Each record is added first and gets its
 * properties and stages afterwards, because the functions of `templateWriter` take the record
 * itself as an argument.
 */
import { type Collection, collection } from '../core/collection.ts'
import type { ItemRecord, OrderTemplateRecord, StageCategoryRecord, SubTemplateRecord, TagRecord } from '../records.ts'
import { tagOf } from '../organisation/tags.ts'
import { mainGroupId } from './groups.ts'
import { counted, type Stage, type Templates, templateWriter, timed } from './templates.ts'

/**
 * One row of the table below. The inherited fields may be left out, in which case the defaults of
 * the collection apply.
 */
interface Template extends Partial<Pick<OrderTemplateRecord, 'description' | 'visibilityStatus' | 'readOnly'>> {
  name: string
  /** The business unit. */
  place: string
  tags?: string[]
  properties?: string[]
  /**
   * Keyed by the name of the part. The order of the keys becomes the order of `subTemplateIds`,
   * and orders are carried out in that sequence. A bare number as a key would break it, since
   * JavaScript lists integer keys first.
   */
  parts: Record<string, { properties?: string[], stages: Stage[] }>
}

const kitting = (minutes = 25) => timed('Kitting', 'Set-up', minutes, { hints: 'Tick off the parts on the list; what is missing goes into a request.' })
/**
 * Each template that ends with packing gets the property 'Remarks' through this stage.
 */
const packing = (minutes = 30) => timed('Packing', 'Production', minutes, { hints: 'Put the manual and the certificate into the box.', properties: ['Remarks'] })
/** A stage with both a number of pieces and a duration. */
const mixed = (name: string, pieces: number, speed: number, minutes: number, rest: Partial<Stage> = {}): Stage =>
  ({ ...counted(name, pieces, speed, rest), type: 'TEMPORAL_PIECES', expectedDuration: minutes * 60_000 })

/**
 * A function, so that each unit gets stage objects of its own instead of sharing one array. The
 * eight stages add up to 310 minutes. `createOrders` relies on their number when it starts the
 * order of twelve units in the middle of a unit.
 */
const unitStages = (): Stage[] => [
  kitting(20), timed('Base frame', 'Production', 40), timed('Pump', 'Production', 55, { tools: ['Press PR-12'] }), timed('Motor and coupling', 'Production', 35, { properties: ['Tightening torque'] }),
  timed('Piping', 'Production', 70), timed('Wiring', 'Production', 45), timed('Test run', 'Quality control', 30, { properties: ['Vibration'], tools: ['Test bench A'] }), packing(15),
]

/**
 * `place` must be the name of an item of the main group, or creating the templates fails.
 * `orders.ts` looks the templates up by `name`, down to the curly apostrophe in one of them, so a
 * name has to be changed in both places.
 */
const templates: Template[] = [
  {
    name: 'Process pump with motor', place: 'Assembly', description: 'Pump on a base frame, tested and ready to be connected.', tags: ['Pumps'], properties: ['Customer order', 'Delivery address'],
    parts: {
      'Pump': { properties: ['Serial number'], stages: [kitting(), timed('Assembly', 'Production', 90, { tools: ['Press PR-12'], properties: ['Tightening torque'] })] },
      'Motor and base frame': { stages: [timed('Alignment', 'Production', 50, { hints: 'Not more than 0.05 mm at the coupling.' }), timed('Wiring', 'Production', 35)] },
      'Test and dispatch': { stages: [timed('Pressure test', 'Quality control', 40, { tools: ['Test bench A'], properties: ['Test pressure', 'Leak test passed'] }), packing()] },
    },
  },
  {
    name: 'Set of steam valves', place: 'Assembly', description: 'Valves of one size with their certificate.', tags: ['Valves'], properties: ['Customer order'],
    parts: {
      'Valves': { stages: [kitting(15), mixed('Assembly', 60, 0.6, 110, { tools: ['Screwing station'], ipcOccurrences: 2, ipc: ['Leak rate'] })] },
      'Certificate': { properties: ['Inspector'], stages: [timed('Leak test', 'Quality control', 45, { tools: ['Test bench B'], properties: ['Leak test passed'] }), packing(20)] },
    },
  },
  {
    name: 'Shafts to drawing', place: 'Machining', description: 'Small series with a drawing of the customer.', tags: ['Turned parts', 'Urgent'], properties: ['Drawing', 'Customer order'],
    parts: {
      'Turning': { properties: ['Batch of material'], stages: [timed('Set-up', 'Set-up', 35, { tools: ['Lathe TR-60'], properties: ['Tool'] }), counted('Turning', 80, 0.8, { tools: ['Lathe TR-60'], ipcOccurrences: 1, ipc: ['Outer diameter'] })] },
      'Finishing': { stages: [timed('Deburring', 'Production', 40, { tools: ['Deburring cell'] }), timed('Washing', 'Cleaning', 20, { tools: ['Washing tunnel'] }), timed('Measuring', 'Quality control', 30, { properties: ['First piece approved'] })] },
    },
  },
  {
    name: 'Covers in a customer’s colour', place: 'Painting', tags: ['Painting'], properties: ['Colour'],
    parts: { 'Coating': { stages: [timed('Cleaning', 'Cleaning', 25), counted('Coating', 120, 1.5, { tools: ['Spray booth'] }), timed('Curing', 'Production', 45, { tools: ['Oven'], properties: ['Coating thickness'] })] } },
  },
  {
    name: 'Pumping station, 12 units', place: 'Assembly', description: 'For waterworks: twelve pumps of the same kind, each with its own protocol.', tags: ['Pumps', 'Large order'], properties: ['Customer order', 'Delivery address'],
    parts: Object.fromEntries(Array.from({ length: 12 }, (_, index) => [`Unit ${index + 1}`, { properties: ['Serial number'], stages: unitStages() }])),
  },
  { name: 'Spare parts kit', place: 'Assembly', readOnly: true, tags: ['Spare parts'], parts: { Kit: { stages: [kitting(15), packing(10)] } } },
  { name: 'Process pump, former standard', place: 'Assembly', visibilityStatus: 'HIDDEN', tags: ['Pumps'], parts: { Pump: { stages: [kitting(), timed('Assembly', 'Production', 120)] } } },
  { name: 'Pump skid with control cabinet', place: 'Assembly', visibilityStatus: 'DRAFT', tags: ['Pumps'], properties: ['Customer order'], parts: { Skid: { stages: [timed('Welding', 'Production', 180)] } } },
]

interface Known extends Templates {
  items: Collection<ItemRecord>
  stageCategories: Collection<StageCategoryRecord>
}

/** Creates the templates of production orders. */
export function createOrderTemplates(known: Known) {
  // The first ids of the three collections lie 1,000 apart, which keeps their ranges separate for
  // up to 1,000 records each.
  const orderTags = collection<TagRecord>(133_001, () => ({ groupId: mainGroupId, description: '' }))
  const subTemplates = collection<SubTemplateRecord>(132_001, () => ({ groupId: mainGroupId, name: '', description: null, propertyIds: [], stages: [], readOnly: false }))
  // A row without `visibilityStatus` can be used for orders; the hidden one and the draft override
  // this value.
  const orderTemplates = collection<OrderTemplateRecord>(131_001, () => ({
    groupId: mainGroupId, itemId: 0, name: '', description: null, tagIds: [], propertyIds: [], visibilityStatus: 'INSTANTIABLE', readOnly: false, subTemplateIds: [],
  }))
  const { propertyIdsFor, stagesFor } = templateWriter(known, 76_500)

  // Takes out the columns that need translating. What remains in `rest` (name, description,
  // status, read-only flag) is copied as it stands.
  for (const { place, tags = [], properties, parts, ...rest } of templates) {
    // The items must exist before this runs: without a match for `place`, reading `id` throws.
    const template = orderTemplates.add({
      ...rest, itemId: known.items.first(({ groupId, name }) => groupId === mainGroupId && name === place)!.id,
      tagIds: tags.map(tag => tagOf(orderTags, mainGroupId, tag).id),
    })
    template.propertyIds = propertyIdsFor(properties, template)
    // Keeps the order of the parts: the ids are collected in the sequence in which the table lists
    // them.
    template.subTemplateIds = Object.entries(parts).map(([name, { properties: own, stages }]) => {
      const part = subTemplates.add({ name })
      // Happens after `add`, because both functions need the finished record of the part, not just
      // its name.
      Object.assign(part, { propertyIds: propertyIdsFor(own, part), stages: stagesFor(stages, part) })
      return part.id
    })
  }
  return { orderTemplates, subTemplates, orderTags }
}
/**
 * Derived from the return value, so that a collection added there also reaches the `Known` of
 * `orders.ts`.
 */
export type OrderTemplates = ReturnType<typeof createOrderTemplates>
