/*
 * Serves sensor values as lists, charts and files, together with favorites and thresholds.
 * `storedValues` supplies the values up to `reached`, the time on the plant's clock, and
 * `telemetryViews` supplies the lookups and views that most handlers share. Requests about an item
 * pass through `itemFor` or `itemToChange` before its data is touched. Lists of properties across
 * items are narrowed to readable items instead. Exports are written in a worker thread, so that a
 * large file doesn't hold up other requests.
 */
import { Worker } from 'node:worker_threads'
import { userTypes } from '../../app/core/constants.ts'
import type { PropertyState, SensorValue } from '../../app/modules/tel/records.ts'
import type { UploadedFile } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { formats, isSheetFormat } from '../printouts/spreadsheet.ts'
import type { Fields } from '../core/fields.ts'
import { itemTree } from '../items/itemTree.ts'
import type { ItemRecord, SensorPropertyRecord, Sent } from '../records.ts'
import { type Message, refuse, refuseAsMissing, refuseAsUnknown } from '../core/refusal.ts'
import { isAdmin } from '../core/rights.ts'
import { moduleOf } from '../organisation/roles.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'
import { chartDataOf } from '../telemetry/chartData.ts'
import type { Span } from '../telemetry/simulatedValues.ts'
import type { ValuesExport } from '../telemetry/exportThread.ts'
import { simulateOverheating } from '../telemetry/overheating.ts'
import { sensorsOf } from '../telemetry/sensors.ts'
import { firstOf, storedValues } from '../telemetry/storedValues.ts'
import { thresholdsIn } from '../telemetry/thresholds.ts'
import { telemetryViews } from '../telemetry/views.ts'

/** The maximum number of values in a list, and in an export without a period. */
const mostValues = 15_000

/**
 * Missing bounds leave the period open: from 0 on one side and to infinity on the other.
 */
const spanOf = (query: Fields): Span => ({
  since: query.number('since') ?? 0,
  until: query.number('until') ?? Infinity,
  reliable: query.flag('reliable'),
})

const tooMany = (most: number): Message => ({
  en: `These are more values than the file can hold (${most.toLocaleString('en')}). Choose a shorter period, or fewer properties.`,
  it: `I valori sono più di quanti il file può contenerne (${most.toLocaleString('it')}). Scegli un periodo più breve o meno proprietà.`,
})

/** Runs an export in a worker thread, and resolves with the file. */
const written = (values: ValuesExport) =>
  new Promise<UploadedFile>((resolve, reject) => {
    // Data is cloned on its way to and from the worker, so `values` may hold plain data but no
    // functions. A buffer arrives as a simple byte array, which is why it is wrapped in a `Buffer`
    // again.
    new Worker(new URL('../telemetry/exportThread.ts', import.meta.url), { workerData: values })
      .once('message', (file: UploadedFile) => resolve({ ...file, data: Buffer.from(file.data) }))
      .once('error', reject)
  })

/** Telemetry: the values of machines' sensors. They are simulated when requested, up to the time of the plant's clock. */
export const telemetry: Service = ({ at, records, onTimePassed, now, clockRuns }) => {
  const { get, post, put, delete: remove } = at('vorkanta-telemetry')
  const { items, sensorProperties, favoriteProperties } = records
  // Starts at the real time and moves on only by the elapsed time that is reported. `stored` gets
  // a function rather than the number, so that it sees the present value each time.
  let reached = Date.now()
  onTimePassed(elapsed => void (reached += elapsed))
  const stored = storedValues(records, () => reached)
  if (clockRuns) onTimePassed(simulateOverheating(records, now))
  const { propertiesOf, readableBy, itemFor, itemToChange, propertyOf, favoritesOf, latestOf, propertyView, itemView } = telemetryViews(
    records,
    stored,
  )

  get('telemetrizedItems', ({ caller, query }) => {
    const role = query.text('roleCode')
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    // Admins see the group's items when they ask for no role or for their own. Anybody else, and
    // an admin who asks for another role, needs a role on the item: the one asked for, or, if none
    // is named, one of the module `TEL`.
    const isShown = (item: ItemRecord) =>
      (isAdmin(caller) && (!role || role === userTypes.ADMIN))
      || rolesOn(item).some(held => (role ? held === role : moduleOf(held) === 'TEL'))
    const found = items.where(item => item.telemetrized && item.groupId === caller.group.id && isShown(item))
    return pageOf(found, query, { search: item => [item.name], sort: item => item.name }, itemView(caller))
  })
  // A missing number is null, and `??` turns it into undefined so that a default in `itemView` can
  // apply.
  get('telemetrizedItems/:id', ({ caller, params, query }) =>
    itemView(caller, query.number('maxPropertiesNum') ?? undefined)(itemFor(caller, params.id)),
  )

  post('telemetrizedItems/:id/activation', ({ caller, params }) => {
    const item = itemToChange(caller, params.id)
    item.telemetrized = true
    // A newly telemetrized item gets the sensors of a generic machine.
    if (!propertiesOf(item).length) sensorsOf('Machine', reached).forEach(sensor => sensorProperties.add({ ...sensor, itemId: item.id }))
  })
  post('telemetrizedItems/:id/deactivation', ({ caller, params }) => {
    // Only the flag changes. The sensors stay in the records, so switching an item off doesn't
    // discard them.
    itemToChange(caller, params.id).telemetrized = false
  })

  get('telemetrizedItems/:id/properties', ({ caller, params }) => ({
    results: propertiesOf(itemFor(caller, params.id)).map(propertyView(favoritesOf(caller))),
  }))
  get('telemetrizedItems/:id/favoriteProperties', ({ caller, params }) => {
    const favorites = favoritesOf(caller)
    return {
      results: propertiesOf(itemFor(caller, params.id))
        .filter(({ id }) => favorites.has(id))
        .map(propertyView(favorites)),
    }
  })
  post('telemetrizedItems/:id/favoriteProperties', ({ caller, params, body }) => {
    const { id } = propertyOf(itemFor(caller, params.id), body.text('propertyId'))
    // Marking a favorite twice has no further effect, so a repeated request does no harm.
    if (!favoritesOf(caller).has(id)) favoriteProperties.add({ userId: caller.user.id, propertyId: id })
  })
  remove('telemetrizedItems/:id/favoriteProperties/:propId', ({ caller, params }) => {
    // Resolves the property through the item, so an id from elsewhere doesn't reach the removal
    // below.
    const { id } = propertyOf(itemFor(caller, params.id), params.propId)
    favoriteProperties
      .where(favorite => favorite.userId === caller.user.id && favorite.propertyId === id)
      .forEach(favoriteProperties.remove)
  })

  /** The properties that a query names, or all properties of the item. */
  function chosenOf(item: ItemRecord, query: Fields) {
    const chosen = query.texts('propertyId')
    // Filters the item's own properties, so ids of other items are ignored. If no id sent belongs
    // to the item, the result is empty rather than all properties.
    return propertiesOf(item).filter(({ id }) => !chosen.length || chosen.includes(String(id)))
  }

  get('sensorData/chart/:id', ({ caller, params, query }) => {
    const favorites = favoritesOf(caller)
    return {
      data: chosenOf(itemFor(caller, params.id), query).map(property => ({
        property: { id: property.id, name: property.name, type: property.type, favorite: favorites.has(property.id) },
        ...chartDataOf(stored, property, spanOf(query), query.has('since') || query.has('until')),
      })),
    }
  })
  get('sensorData/:id', ({ caller, params, query }) => {
    // The cut to the newest values comes before paging, so no page reaches further back than the
    // limit, and the list has to hold only that many values.
    const values = firstOf(mostValues, stored.newestFirst(chosenOf(itemFor(caller, params.id), query), spanOf(query)))
    // Values have no id of their own. Property and time together make one: property 12 at time
    // 5000 gives `12-5000`.
    return pageOf(values, query, {}, ({ property, time, value, reliable }): Sent<SensorValue> => ({
      id: `${property.id}-${time}`,
      property: property.name,
      type: property.type,
      value,
      timestamp: time,
      reliable,
    }))
  })
  get('sensorData/:id/export', ({ caller, params, query }) => {
    const format = query.text('format') || 'XLSX'
    if (!isSheetFormat(format)) return refuseAsUnknown()
    const properties = chosenOf(itemFor(caller, params.id), query)
    const span = spanOf(query)
    // One bound is enough to count as a period.
    const hasPeriod = query.has('since') || query.has('until')
    // With a period, the limit is what the format can hold, and going over it is refused, since a
    // cut file would look complete. Without one, nothing is counted, and the lower limit is passed
    // on to the export.
    const most = hasPeriod ? formats[format].mostRows : mostValues
    // The sum covers all chosen properties: two with 8,000 values each count as 16,000.
    if (hasPeriod && properties.reduce((sum, property) => sum + stored.count(property, span), 0) > most) refuse(400, 83, tooMany(most))
    // The worker can't reach the records, so the fed values of the chosen properties go along.
    // `reached` is passed as a number and stays fixed while the file is written, even if the clock
    // moves on.
    const fedValues = records.fedValues.where(({ propertyId }) => properties.some(({ id }) => id === propertyId))
    return written({ properties, fedValues, span, reached, most, format, timeZone: caller.group.timeZoneId })
  })

  function propertiesFor(caller: Caller) {
    // Finds the readable items once and checks against their ids, rather than testing the rights
    // again for each property.
    const shown = new Set(items.where(readableBy(caller)).map(({ id }) => id))
    return sensorProperties.where(({ itemId }) => shown.has(itemId))
  }
  // `latest` is null when there is no value, because JSON would drop an undefined field.
  const stateOf = (property: SensorPropertyRecord): Sent<PropertyState> => ({
    id: property.id,
    latest: latestOf(property) ?? null,
    thresholds: property.thresholds,
  })

  get('properties', ({ caller, query }) => pageOf(propertiesFor(caller), query, {}, propertyView(favoritesOf(caller))))
  post('properties/search', ({ caller, body }) => {
    // Ids that don't exist or that the caller may not read are missing from the result, without an
    // error.
    const wanted = new Set(body.texts('ids'))
    return pageOf(
      propertiesFor(caller).filter(({ id }) => wanted.has(String(id))),
      body,
      {},
      stateOf,
    )
  })

  // `itemRight` is called only for its refusal, and its result isn't used. The default suits
  // reading, and a caller that changes the property has to pass `itemToChange`.
  const propertyFor = (caller: Caller, id: string, itemRight = itemFor) => {
    const property = sensorProperties.find(id) ?? refuseAsMissing()
    itemRight(caller, property.itemId)
    return property
  }
  get('properties/:id/thresholds', ({ caller, params }) => ({ thresholds: propertyFor(caller, params.id).thresholds }))
  put('properties/:id/thresholds', ({ caller, params, body }) => {
    const property = propertyFor(caller, params.id, itemToChange)
    // The form is read in full before the assignment, and its thresholds replace the present ones.
    property.thresholds = thresholdsIn(body)
    return { thresholds: property.thresholds }
  })
}
