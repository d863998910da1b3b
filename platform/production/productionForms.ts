/*
 * Carries what a sent form holds over to stored productions and their stages. `readStage` writes
 * into the stage it is given and uses `fillProperties` for the stage's own properties and for
 * those of its in-process controls. A stage field that the form lacks keeps its value. `readTimes`
 * only returns the corrected times and leaves storing them to its caller.
 */
import type { Fields } from '../core/fields.ts'
import type { PropertyRecord, StageRecord } from '../records.ts'
import { type Message, refuseForm } from '../core/refusal.ts'

const backwards: Message = { en: 'The end lies before the start.', it: 'La fine precede l’inizio.' }

/** Copies the fields that a form may change into the properties. */
export function fillProperties(properties: PropertyRecord[], sent: Fields[]) {
  for (const property of properties) {
    const form = sent.find(entry => entry.text('id') === String(property.id))
    if (!form) continue
    const values = form.records('values')
    // The stored list sets the length: with 1, 2, 3 stored and only a 5 sent, the result is 5, 2,
    // 3, and surplus values are dropped.
    property.values = property.values.map((entry, index) =>
      values[index]?.has('value')
        ? { value: property.valueType === 'NUMERIC' ? values[index].number('value') : (values[index].raw('value') as string | null) }
        : entry,
    )
    property.enumValueTemplateId = form.number('enumValueTemplateId')
    for (const limit of ['limitInferior', 'limitSuperior'] as const) if (form.has(limit)) property[limit] = form.number(limit)
  }
}

/** Reads a corrected start and end time. A time that isn't set yet can't be corrected. */
export function readTimes(body: Fields, record: { startTime: number | null; endTime: number | null }) {
  const startTime = record.startTime && (body.number('startTime') ?? record.startTime)
  const endTime = record.endTime && (body.number('endTime') ?? record.endTime)
  // Equal times pass, and nothing is compared while the end is unset.
  if (startTime && endTime && endTime < startTime) refuseForm({ prd_end: [backwards] })
  return { startTime, endTime }
}

/** Reads the fields of a stage that people may change, before it starts or later. */
export function readStage(body: Fields, stage: StageRecord) {
  fillProperties(stage.properties, body.records('properties'))
  // Controls are matched by number; one that the form doesn't mention gets an empty list and stays
  // unchanged.
  for (const entry of stage.ipcList)
    fillProperties(
      entry.properties,
      body
        .records('ipcList')
        .find(sent => sent.number('number') === entry.number)
        ?.records('properties') ?? [],
    )
  if (body.has('notes')) stage.notes = body.text('notes') || null
  if (body.has('description')) stage.description = body.text('description') || null
  // The sent list replaces the old one, and entries without an id are left out.
  if (body.has('items')) stage.itemIds = body.records('items').flatMap(sent => sent.number('id') ?? [])
  for (const field of [
    'expectedDuration',
    'expectedPiecesNumber',
    'acceptableProductionScrapsPercentage',
    'targetSpeed',
    'ipcOccurrences',
  ] as const) {
    if (body.has(field)) stage[field] = body.number(field)
  }
}
