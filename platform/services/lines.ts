/*
 * Lists production lines, shows one of them, and assigns the sensors that count its pieces. The
 * rights object decides which lines a call may reach, and the views turn them into responses using
 * the shared records and clock. A line record does not hold its current production; that is looked
 * up among the productions whenever a filter or search needs it.
 */
import { pageOf } from '../core/collection.ts'
import { currentStageOf } from '../production/productionFigures.ts'
import { productionRights } from '../production/productionRights.ts'
import { productionViews } from '../production/productionViews.ts'
import type { ItemRecord } from '../records.ts'
import { refuseAsMissing, refuseForm } from '../core/refusal.ts'
import type { Service } from '../server.ts'

/** Production lines, with their current production and their piece counters. */
export const lines: Service = ({ at, records, now }) => {
  const { get, put } = at('vorkanta-production')
  const { items, productions, sensors, skus } = records
  const rights = productionRights(records)
  const views = productionViews(records, now)
  // A production without an end time is the running one. The first match is taken, and an idle
  // line gives undefined.
  const runningOn = ({ id }: ItemRecord) => productions.first(run => run.lineId === id && !run.endTime)

  get('lines', call => {
    const isSeen = rights.seenBy(call)
    return pageOf(
      items.where(item => item.type === 'LINE' && isSeen(item)),
      call.query,
      {
        search: line => [line.name],
        parts: { processOrder: line => [runningOn(line)?.processOrder] },
        filters: {
          active: line => runningOn(line) !== undefined,
          // An idle line is given an empty production without stages, so `currentStageOf` can be
          // called for it too.
          categoryId: line => currentStageOf(runningOn(line) ?? { instantiated: false, stages: [] })?.categoryId,
          // Lines that produce the SKU now, or can.
          skuId: line => [
            runningOn(line)?.skuId,
            ...skus.where(sku => sku.lines.some(({ lineId }) => lineId === line.id)).map(({ id }) => id),
          ],
        },
        sort: line => line.name,
      },
      line => views.line(line, call.caller.user, true),
    )
  })

  get('lines/:id', call => views.line(rights.lineAt(call), call.caller.user, call.query.flag('shortInfo') ?? false))

  put('lines/:id/sensors', call => {
    const line = rights.lineAt(call)
    rights.requireLeader(call.caller, line)
    const own = sensors.where(({ itemId }) => itemId === line.id)
    // A sensor must belong to this line, otherwise the request is refused as missing. Any type
    // other than SCRAPS_COUNTER is read as GOOD_PIECES_COUNTER.
    const chosen = call.body.records('sensors').map(sent => ({
      sensor: own.find(({ id }) => String(id) === sent.text('id')) ?? refuseAsMissing(),
      type: sent.text('productionSensorType') === 'SCRAPS_COUNTER' ? ('SCRAPS_COUNTER' as const) : ('GOOD_PIECES_COUNTER' as const),
    }))
    // A set drops duplicates, so a smaller size means a repeat. Two sensors both sent as good
    // pieces give one type for two entries, 1 < 2, and are refused; at most one sensor per type
    // can pass.
    if (new Set(chosen.map(({ sensor }) => sensor)).size < chosen.length || new Set(chosen.map(({ type }) => type)).size < chosen.length) {
      refuseForm({ sensors: [{ en: 'Choose a different sensor for each count.', it: 'Scegli un sensore diverso per ogni conteggio.' }] })
    }
    // All sensors of the line are rewritten: those not sent lose their type, and an empty list
    // clears them all. This comes after the checks, so a refused form changes nothing.
    for (const sensor of own) sensor.productionSensorType = chosen.find(entry => entry.sensor === sensor)?.type ?? null
    return { sensors: views.sensorsOf(line.id) }
  })
}
