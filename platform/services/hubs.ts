/*
 * Keeps hubs, their sensors and their logs, and moves the simulated hubs on as time passes. A
 * sensor points to its hub by hubId and to an item by itemId; the hub itself holds no list, so
 * sensorsOf collects the sensors anew for views, saving and simulation. Staff routes go through
 * requireStaff or staffHub, while group admins work on hubs of their own group. Sampling speeds
 * are counted in minutes, and the routes here keep the current one at or above the sensor's
 * minimum.
 */
import { sensorTypes, userTypes } from '../../app/core/constants.ts'
import type { Sensor, SensorHub } from '../../app/items/hubs/records.ts'
import { pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { requireFilled } from '../core/forms.ts'
import { logLevels, logNextStep } from '../items/hubLog.ts'
import type { HubRecord, SensorRecord, Sent } from '../records.ts'
import { type Message, refuseAsMissing, refuseForm } from '../core/refusal.ts'
import { groupOf, isAdmin, isSuperAdmin, mayActAs, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import type { Caller } from '../core/sessions.ts'

/** Milliseconds between two steps of a simulated hub, each of which reads one sensor. */
const stepTime = 5000

const tooFast: Message = {
  en: 'The sampling speed is below the minimum of the sensor.',
  it: 'L’intervallo di campionamento è inferiore al minimo del sensore.',
}

const atLeastOne: Message = { en: 'At least 1 minute is needed.', it: 'Serve almeno 1 minuto.' }

/** Sensor hubs: devices that forward the values of sensors. The platform's staff registers them, and each group assigns their sensors to its items. */
export const hubs: Service = ({ at, records, onTimePassed }) => {
  const { get, post, put, delete: remove } = at('vorkanta-hub')
  const { groups, hubs, items, sensors } = records

  // The ascending order matters beyond display: saveSensorsOf takes the last sensor as the one
  // with the highest number in use.
  const sensorsOf = (hub: HubRecord) =>
    sensors.where(sensor => sensor.hubId === hub.id).sort((one, other) => one.sequenceOrderNumber - other.sequenceOrderNumber)

  function sensorView(sensor: SensorRecord): Sent<Sensor> {
    const { id, name, type, active, version, intAddress, hexAddress, minSamplingSpeed, sequenceOrderNumber, currentSamplingSpeed } = sensor
    // A sensor that is unassigned, or whose item is gone, is shown with a null item.
    const item = items.find(sensor.itemId)
    return {
      id,
      name,
      type,
      active,
      version,
      intAddress,
      hexAddress,
      minSamplingSpeed,
      sequenceOrderNumber,
      currentSamplingSpeed,
      samplingSpeed: currentSamplingSpeed,
      item: item ? { id: item.id, name: item.name, samplingSpeed: currentSamplingSpeed } : null,
    }
  }

  function view(hub: HubRecord): Sent<SensorHub> {
    const { id, serial, version, active, topics, activeLog, logLevel } = hub
    // The view sends the group's vrkId as its id, not the number that the hub stores.
    const group = groups.find(hub.groupId)
    return {
      id,
      serial,
      version,
      active,
      topics,
      activeLog,
      logLevel,
      group: group ? { id: group.vrkId, name: group.name } : null,
      sensors: sensorsOf(hub).map(sensorView),
    }
  }

  const listFor = (shown: HubRecord[], query: Fields) =>
    pageOf(shown, query, { search: hub => [hub.serial], sort: hub => hub.serial }, view)
  const requireStaff = (caller: Caller) => requireRight(isSuperAdmin(caller))
  const hubFor = (caller: Caller, id: string) => {
    requireRight(isAdmin(caller) || isSuperAdmin(caller))
    // Staff may open any hub, including one without a group; an admin's lookup goes through
    // ownRecord.
    return isSuperAdmin(caller) ? hubs.get(id) : ownRecord(caller, hubs, id)
  }
  const staffHub = (caller: Caller, id: string) => {
    requireStaff(caller)
    return hubs.get(id)
  }

  get('hubs', ({ caller, query }) => {
    requireRight(isAdmin(caller) || isSuperAdmin(caller))
    return listFor(
      hubs.where(({ groupId }) => isSuperAdmin(caller) || groupId === caller.group.id),
      query,
    )
  })
  get('hubs/groups/:id', ({ caller, params, query }) => {
    requireStaff(caller)
    const group = groupOf(records, params.id) ?? refuseAsMissing()
    return listFor(
      hubs.where(({ groupId }) => groupId === group.id),
      query,
    )
  })
  get('hubs/log/levels', ({ caller }) => {
    requireStaff(caller)
    return { levels: logLevels }
  })
  get('hubs/:id', ({ caller, params }) => view(hubFor(caller, params.id)))

  /** Saves all sensors of a hub: those that the form leaves out are deleted, and those without an id are created. */
  function saveSensorsOf(hub: HubRecord, forms: Fields[]) {
    // Taken before anything is added, since the last step compares the kept sensors with those the
    // hub had beforehand.
    const former = sensorsOf(hub)
    // New sensors count on from the highest number: after 1, 2 and 5, the next two get 6 and 7. A
    // hub without sensors starts at 1.
    let last = former.at(-1)?.sequenceOrderNumber ?? 0
    const kept = forms.map(form => {
      const values = {
        name: form.text('name').trim(),
        type: sensorTypes.photocell,
        active: form.flag('active') ?? false,
        version: form.text('version'),
        intAddress: form.number('intAddress') ?? 0,
        hexAddress: form.text('hexAddress'),
        minSamplingSpeed: form.number('minSamplingSpeed')!,
      }
      // The id is searched only among this hub's sensors, so the id of another hub's sensor
      // creates a new one here instead of taking that one over.
      const stored =
        former.find(sensor => String(sensor.id) === form.text('id'))
        ?? sensors.add({ hubId: hub.id, sequenceOrderNumber: ++last, currentSamplingSpeed: values.minSamplingSpeed })
      // A raised minimum lifts the current speed, a lowered one leaves it alone. With a current
      // speed of 3, a new minimum of 5 gives 5, while a new minimum of 2 keeps 3.
      Object.assign(stored, values, { currentSamplingSpeed: Math.max(stored.currentSamplingSpeed ?? 0, values.minSamplingSpeed) })
      return stored
    })
    former.filter(sensor => !kept.includes(sensor)).forEach(sensors.remove)
  }

  function save(body: Fields, existing?: HubRecord) {
    // The form and its group are checked in full before the hub is added or changed, so a refused
    // form leaves no half-saved hub behind.
    requireFilled(body, { serial: 'serial', version: 'version' })
    for (const sensor of body.records('sensors')) {
      requireFilled(sensor, { name: 'name', type: 'sensor_type', minSamplingSpeed: 'min_sampling_speed' })
      if (sensor.number('minSamplingSpeed')! < 1) refuseForm({ min_sampling_speed: [atLeastOne] })
    }
    // A form without a group takes the hub away from its group, whereas an unknown group is
    // refused.
    const groupId = body.isRecord('group') ? (groupOf(records, body.record('group').text('id')) ?? refuseAsMissing()).id : null
    const hub = existing ?? hubs.add({ log: [] })
    // The sensors of a hub that gets another group lose their items.
    if (hub.groupId !== groupId) for (const sensor of sensorsOf(hub)) sensor.itemId = null
    // The new group may only be written after the loop above, which has to compare it with the
    // former one.
    Object.assign(hub, {
      groupId,
      serial: body.text('serial').trim(),
      version: body.text('version').trim(),
      active: body.flag('active') ?? false,
    })
    saveSensorsOf(hub, body.records('sensors'))
    return view(hub)
  }
  post('hubs', ({ caller, body }) => {
    requireStaff(caller)
    return save(body)
  })
  put('hubs/:id', ({ caller, params, body }) => save(body, staffHub(caller, params.id)))
  remove('hubs/:id', ({ caller, params }) => {
    const hub = staffHub(caller, params.id)
    // Sensors left behind would still be found through their item, but without a hub.
    sensorsOf(hub).forEach(sensors.remove)
    hubs.remove(hub)
  })

  post('hubs/:id/sensors', ({ caller, params, body }) => {
    requireRight(isAdmin(caller))
    const hub = ownRecord(caller, hubs, params.id)
    const own = sensorsOf(hub)
    // The first pass only checks and collects. Nothing is written until every row has passed, so
    // one bad row leaves all sensors as they were.
    const bindings = body.rows().map(form => {
      const sensor = own.find(({ id }) => String(id) === form.text('id')) ?? refuseAsMissing()
      const item = form.isRecord('item') ? ownRecord(caller, items, form.record('item').text('id')) : undefined
      // A row without an item releases the sensor and puts it back to its minimum. With an item, a
      // missing speed counts as 0 and is refused by the next line. For a minimum of 5, a speed of
      // 5 is accepted and 4 is not.
      const currentSamplingSpeed = item ? (form.record('item').number('samplingSpeed') ?? 0) : sensor.minSamplingSpeed
      if (currentSamplingSpeed < sensor.minSamplingSpeed) refuseForm({ sampling_speed: [tooFast] })
      return { sensor, changes: { itemId: item?.id ?? null, currentSamplingSpeed } }
    })
    for (const { sensor, changes } of bindings) Object.assign(sensor, changes)
    return { results: sensorsOf(hub).map(sensorView) }
  })

  get('sensors', ({ caller, query }) => {
    const item = ownRecord(caller, items, query.text('itemId'))
    return { results: sensors.where(({ itemId }) => itemId === item.id).map(sensorView) }
  })
  put('sensors/:id/samplingSpeed', ({ caller, params, body }) => {
    requireRight(mayActAs(caller, userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR))
    const sensor = sensors.get(params.id)
    // A sensor has no group of its own, so the caller's claim to it is checked through its hub;
    // the result isn't needed.
    ownRecord(caller, hubs, sensor.hubId)
    const currentSamplingSpeed = body.number('minutes') ?? 0
    if (currentSamplingSpeed < sensor.minSamplingSpeed) refuseForm({ sampling_speed: [tooFast] })
    return sensorView(Object.assign(sensor, { currentSamplingSpeed }))
  })

  /** The log, the latest lines first. A level includes all more severe ones. */
  get('hubs/:id/logs', ({ caller, params, query }) => {
    const { log } = staffHub(caller, params.id)
    // A missing or unknown level gives -1, which lets lines of every level through.
    const level = logLevels.indexOf(query.text('level'))
    const since = query.number('since_timestamp') ?? -Infinity
    const until = query.number('until_timestamp') ?? Infinity
    // Both time limits are inclusive, and a missing one is open. The filter makes a new array, so
    // reversing it doesn't turn round the hub's own log.
    return pageOf(
      log.filter(line => logLevels.indexOf(line.level) >= level && line.creationTime >= since && line.creationTime <= until).reverse(),
      query,
      {},
      line => line,
    )
  })
  put('hubs/:id/log', ({ caller, params, body }) => {
    const hub = staffHub(caller, params.id)
    // An unknown level or a missing flag keeps the present setting.
    const logLevel = logLevels.find(level => level === body.text('logLevel')) ?? hub.logLevel
    const { activeLog } = Object.assign(hub, { logLevel, activeLog: body.flag('activeLog') ?? hub.activeLog })
    return { id: hub.id, activeLog, logLevel }
  })

  let waited = 0
  onTimePassed(elapsed => {
    waited += elapsed
    // Time short of a full step is carried over: with nothing waiting, 12,000 ms make two steps
    // and leave 2,000 ms for the next call.
    for (; waited >= stepTime; waited -= stepTime) {
      for (const hub of hubs) {
        // Hubs that are switched off or not online take no step, and their log doesn't grow.
        if (hub.active && hub.online)
          logNextStep(
            hub,
            sensorsOf(hub).filter(({ active }) => active),
            Date.now(),
          )
      }
    }
  })
}
