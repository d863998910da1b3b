/*
 * Fills the demonstration with automation rules and with a log of when they would have fired in
 * the last week. The rules refer to items, categories, tags and users by name; createApplets looks
 * up their ids, stores an applet for each rule and then replays stored sensor values through its
 * trigger. Each firing adds a log entry, but no action is carried out. The named records must
 * exist beforehand, because the lookups take the first match and don't check that there is one.
 */
import type { ActionParams, TriggerCode } from '../../app/modules/rct/records.ts'
import { type Collection, collection } from '../core/collection.ts'
import type { ActionLogRecord, AppletRecord, FedValueRecord, ItemRecord, RequestCategoryRecord, SensorPropertyRecord, Sent } from '../records.ts'
import { actionTypes } from '../rules/forms.ts'
import { logEntryOf } from '../rules/logEntry.ts'
import { triggerTypes, watchTrigger } from '../rules/triggers.ts'
import { storedValues } from '../telemetry/storedValues.ts'
import { day, minute } from '../core/times.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'

/** Finds records of the demonstration by name. */
interface Named {
  /**
   * Searches the main group only, as other groups may have items of the same name.
   */
  item: (name: string) => { id: number, name: string }
  category: (text: string) => { id: number, description: string }
  tag: (text: string) => { id: number, description: string }
  /**
   * Searches by surname alone, whatever the group, so a surname used in a rule should belong to
   * one user only.
   */
  user: (surname: string) => { id: number, firstName: string, surname: string }
}

/**
 * A rule in readable form, with names instead of ids and minutes instead of milliseconds;
 * createApplets translates it into an AppletRecord.
 */
interface Rule {
  name: string
  item: string
  /**
   * Each condition holds a property of the item, a trigger code and the values to compare with,
   * for example 'Vibration', 'RISES_ABOVE', 2.6.
   */
  when: [property: string, code: TriggerCode, ...values: (string | number)[]][]
  /** The trigger fires only after so many occurrences within so many minutes. */
  often?: [occurrences: number, minutes: number]
  /**
   * Expands to a union with one pair for each action code, so the compiler rejects a rule that
   * combines one code with the parameters of another.
   */
  act: { [Code in keyof ActionParams]: [Code, (demo: Named) => Sent<ActionParams[Code]>] }[keyof ActionParams]
  /**
   * A rule that is off is stored as an inactive applet and gets no log entries.
   */
  isOff?: boolean
  /** The response of an external system, for rules whose calls fail. */
  output?: string
}

/**
 * Placeholders in double braces go into the stored parameters as they are written. Property names
 * must match those of the rule's item exactly, since they are looked up by name.
 */
const rules: Rule[] = [
  {
    name: 'Compressor oil too hot', item: 'Compressor 2', when: [['Oil temperature', 'RISES_ABOVE', 96]],
    act: ['MNT_REQUEST_OPENING', ({ item, category }) => ({
      item: item('Compressor 2'), title: 'Oil of {{objectName}} at {{Oil temperature_NUMERIC_value}} °C',
      problemDescription: 'Above {{Oil temperature_NUMERIC_threshold}} °C since {{timeStamp}}. Check the oil level and the cooler.',
      malfunctionCategory: category('Overheating'), priority: 'HIGH', itemMultiplicity: false, appletMultiplicity: false,
    })],
  },
  {
    name: 'Spindle too hot', item: 'Lathe TR-60', when: [['Spindle temperature', 'RISES_ABOVE', 80]],
    act: ['MNT_REQUEST_OPENING', ({ item, category }) => ({
      item: item('Lathe TR-60'), title: 'Spindle of {{objectName}} at {{Spindle temperature_NUMERIC_value}} °C',
      problemDescription: 'Above {{Spindle temperature_NUMERIC_threshold}} °C since {{timeStamp}}. Stop after this piece and check the coolant.',
      malfunctionCategory: category('Overheating'), priority: 'HIGH', itemMultiplicity: false, appletMultiplicity: false,
    })],
  },
  {
    name: 'Press stops again and again', item: 'Press PR-12', when: [['State', 'BECOMES_IN', 'ALARM']], often: [4, 15],
    act: ['NOTIFICATION_DELIVERY', ({ tag, user }) => ({
      info: { content: '{{objectName}} has gone into {{State_STRING_value}} four times in a quarter of an hour.' },
      recipients: { users: [user('Galvani')], categories: [tag('Workshop')] },
    })],
  },
  {
    name: 'Chiller check after many stops', item: 'Chiller', when: [['Running', 'NO_LONGER_DETECTED']], often: [8, 240],
    act: ['MNT_ACTIVITY_PLANNING', ({ item, category, user }) => ({
      type: 'DEADLINE', daysDeadline: 3, checkList: [{ entry: 'Refrigerant pressure' }, { entry: 'Condenser clean' }], questions: [{ entry: 'Why did it stop?' }],
      request: {
        item: item('Chiller'), title: 'Look after {{objectName}}', problemDescription: 'It has stopped eight times in four hours.',
        malfunctionCategory: category('Wear'), priority: 'MEDIUM', maintenanceAssistances: [{ user: { ...user('Lovison'), vrkId: '', imageId: null } }],
      },
    })],
  },
  {
    name: 'Hot and shaking spindle', item: 'Machining centre MC-5', when: [['Spindle temperature', 'RISES_ABOVE', 70], ['Vibration', 'RISES_ABOVE', 2.6]],
    act: ['EXTERNAL_SYSTEM', () => ({
      httpRequest: {
        uri: 'https://mes.valdorsa.example/api/alarms', method: 'POST', headers: { 'Authorization': 'Bearer 7c1e9a4f', 'X-Plant': 'Valdorsa' },
        body: { machine: '{{objectName}}', temperature: '{{Spindle temperature_NUMERIC_value}}', at: '{{timeStamp}}' },
      },
    })],
    output: '<html><head><title>502 Bad Gateway</title></head><body><h1>502 Bad Gateway</h1></body></html>',
  },
  {
    name: 'Next stage once the line is set up', item: 'Turning line 2', when: [['State', 'BECOMES_IN', 'PRODUCING']], isOff: true,
    act: ['PRD_STAGE_ADVANCEMENT', ({ item }) => ({ line: item('Turning line 2') })],
  },
]

interface Plant {
  items: Collection<ItemRecord>
  requestCategories: Collection<RequestCategoryRecord>
  sensorProperties: Collection<SensorPropertyRecord>
  fedValues: Collection<FedValueRecord>
}

/** Creates rules, and the log of their actions in the last week. */
export function createApplets({ users, categories, items, requestCategories, sensorProperties, fedValues }: Organisation & Plant) {
  // Read once, so that the default times, the clock given to storedValues and the week that is
  // replayed all refer to the same moment.
  const now = Date.now()
  const applets = collection<AppletRecord>(250_001, () => ({
    groupId: mainGroupId, name: '', active: true, moduleCode: 'TEL', objectType: 'ITEM', objectId: 0, objectName: '',
    trigger: { conditions: [], occurrences: 1, timeFrame: 0 }, actions: [], lastModifiedTime: now - 6 * day,
  }))
  const actionLogs = collection<ActionLogRecord>(260_001, () => ({
    groupId: mainGroupId, appletId: 0, itemId: 0, appletName: '', triggerType: 'DETECTED', status: 'COMPLETED', startDate: now, actionType: 'MNT_REQUEST_OPENING', output: null,
  }))

  const itemNamed = (name: string) => items.first(item => item.groupId === mainGroupId && item.name === name)!
  // Binds the lookup to one collection and copies only id and description, which keeps the other
  // fields of the record out of the stored parameters.
  const wordIn = (words: Iterable<{ id: number, description: string }>) => (text: string) => {
    const { id, description } = [...words].find(word => word.description === text)!
    return { id, description }
  }
  const demo = {
    item: (name: string) => ({ id: itemNamed(name).id, name }),
    category: wordIn(requestCategories),
    tag: wordIn(categories),
    user(wanted: string) {
      const { id, firstName, surname } = users.first(({ surname }) => surname === wanted)!
      return { id, firstName, surname }
    },
  }

  const stored = storedValues({ fedValues }, () => now)
  // Without often, a single occurrence with a time frame of 0 applies. With [4, 15] the trigger
  // gets 4 occurrences and 15 * minute as its time frame.
  for (const { name, item: itemName, when, often: [occurrences, minutes] = [1, 0], act: [code, params], isOff, output = null } of rules) {
    const item = itemNamed(itemName)
    // Keeps the order of when, because the conditions below take their propertyId by index. The
    // item is compared too, since two items can have a property of the same name, such as 'Spindle
    // temperature'.
    const properties = when.map(([property]) => sensorProperties.first(({ itemId, name }) => itemId === item.id && name === property)!)
    const applet = applets.add({
      name, active: !isOff, objectId: item.id, objectName: item.name,
      trigger: {
        occurrences, timeFrame: minutes * minute,
        conditions: when.map(([propertyName, code, ...values], index) => ({ propertyId: properties[index]!.id, propertyName, type: triggerTypes.find(type => type.code === code)!, values })),
      },
      actions: [{ type: actionTypes.find(type => type.code === code)!, json: params(demo) } as AppletRecord['actions'][number]],
    })
    // Must come after the applet is added, so that a rule that is off still appears among the
    // applets.
    if (isOff) continue
    // Only every 40th value (one a minute) is evaluated, to save time at the start.
    const watch = watchTrigger(applet.trigger)
    // The values arrive newest first and are reversed, because a trigger such as RISES_ABOVE
    // depends on what came before. The properties of a rule are replayed together in one sequence,
    // as its conditions share one watch.
    for (const { property, value, time } of [...stored.newestFirst(properties, { since: now - 7 * day, until: now, reliable: true }, 40)].reverse()) {
      // Each value has to pass through the watch, even when nothing fires, because occurrences are
      // counted across values.
      if (!watch.addValue(property.id, value, time)) continue
      // With several conditions, the entry names the one whose value set off the trigger: for the
      // hot and shaking spindle either temperature or vibration, whichever came last.
      const condition = applet.trigger.conditions.find(({ propertyId }) => propertyId === property.id)!
      // The time of the value replaces the start date from logEntryOf, so it has to follow the
      // spread. A rule with an output logs all its calls as FAILED.
      actionLogs.add({ ...logEntryOf(applet, condition, value), startDate: time, status: output ? 'FAILED' : 'COMPLETED', output })
    }
  }
  return { applets, actionLogs }
}
