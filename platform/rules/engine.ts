/*
 * Looks, whenever time has passed, for the sensor values that arrived since the last look and
 * feeds them, oldest first, to the watch of each active rule whose item is telemetrized. When a
 * watch reports its trigger met, the first action of the rule runs and its log entry follows the
 * outcome: completed, failed, or removed if the action was skipped. Watches and the marks of
 * running actions live only in memory, so they start empty with each start of the engine.
 */
import type { Value } from '../../app/modules/tel/records.ts'
import type { AppletRecord, ConditionRecord } from '../records.ts'
import { fieldsOf } from '../core/fields.ts'
import { refusalOf } from '../core/refusal.ts'
import type { Service } from '../server.ts'
import { firstOf, storedValues } from '../telemetry/storedValues.ts'
import { ruleActions } from './actions.ts'
import { logEntryOf } from './logEntry.ts'
import { placeholdersOf } from './placeholders.ts'
import { type TriggerWatch, watchTrigger } from './triggers.ts'

/** The rule engine: evaluates the rules with every new sensor value, and runs their actions. */
export function startRuleEngine(platform: Parameters<Service>[0]) {
  const { records, onTimePassed, now } = platform
  const { applets, actionLogs, groups, items, sensorProperties } = records
  const stored = storedValues(records, now)
  const act = ruleActions(platform)
  /** The state of each active rule, by its id. It starts anew when the rule's trigger is changed or the rule is activated. */
  const watches = new Map<number, { version: string; watch: TriggerWatch }>()
  /** Rules whose last action is still running; meanwhile they start no other. */
  const busy = new Set<number>()
  let looked = now()

  function watchFor(applet: AppletRecord) {
    // Comparing the text also notices a trigger that was changed in place.
    const version = JSON.stringify(applet.trigger)
    const known = watches.get(applet.id)
    if (known?.version === version) return known.watch
    const watch = watchTrigger(applet.trigger)
    for (const property of propertiesOf(applet)) {
      // Takes only values up to the last look; newer ones still reach the watch through addValue.
      const [latest] = firstOf(1, stored.newestFirst([property], { since: 0, until: looked, reliable: true }))
      if (latest) watch.setInitialValue(property.id, latest.value)
    }
    watches.set(applet.id, { version, watch })
    return watch
  }
  // Properties that no longer exist drop out of the list.
  const propertiesOf = ({ trigger }: AppletRecord) =>
    trigger.conditions.flatMap(({ propertyId }) => sensorProperties.find(propertyId) ?? [])

  function run(applet: AppletRecord, condition: ConditionRecord, value: Value, watch: TriggerWatch, time: number) {
    // Triggers met meanwhile are dropped without a log entry, not queued.
    if (busy.has(applet.id)) return
    const entry = actionLogs.add({ ...logEntryOf(applet, condition, value), status: 'IN_PROGRESS', startDate: now() })
    const done = () => void (entry.status = 'COMPLETED')
    const fail = (error: unknown) => {
      const { message, status } = refusalOf(error as Error)
      if (status >= 500) console.error(error)
      Object.assign(entry, { status: 'FAILED', output: message ?? String(error) })
    }
    const [{ type, json }] = applet.actions as [AppletRecord['actions'][number]]
    try {
      const work = act[type.code](applet, fieldsOf(json), placeholdersOf(applet, watch.latest, time, groups.get(applet.groupId).timeZoneId))
      // The rule's own settings made it skip, so no trace stays in the log.
      if (work === false) return actionLogs.remove(entry)
      if (!work) return done()
      // Reached only by actions that return a promise; the others have ended by now.
      busy.add(applet.id)
      void work.then(done, fail).finally(() => busy.delete(applet.id))
    } catch (error) {
      fail(error)
    }
  }

  onTimePassed(() => {
    // Read once, so all rules look at the same span and the next one starts where it ends.
    const until = now()
    for (const applet of applets) {
      if (!applet.active || !items.find(applet.objectId)?.telemetrized) {
        watches.delete(applet.id)
        continue
      }
      const watch = watchFor(applet)
      for (const { property, value, time } of [
        ...stored.newestFirst(propertiesOf(applet), { since: looked, until, reliable: true }),
      ].reverse()) {
        const condition = applet.trigger.conditions.find(({ propertyId }) => propertyId === property.id)!
        if (watch.addValue(property.id, value, time)) run(applet, condition, value, watch, time)
      }
    }
    looked = until
  })
}
