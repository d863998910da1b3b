/*
 * Registers the `vorkanta-react` routes for rules, their logs and the lists that a rule form
 * needs, and starts the rule engine on the same platform. A request for one rule passes through
 * `appletAt`, which applies the test of `seenBy`; a rule in a body passes through `ruleIn`, which
 * checks the rights on its items before anything is stored. Log entries are filtered with that
 * same `seenBy`, so rules and their history follow one notion of visibility. Items are looked up
 * anew for each request, so a moved, renamed or deleted item takes effect without touching the
 * rules.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { ActionLog, Applet } from '../../app/modules/rct/records.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { itemTree } from '../items/itemTree.ts'
import type { ActionLogRecord, AppletRecord, ItemRecord, Sent } from '../records.ts'
import { refuseAsMissing, refuseForm, requiredField } from '../core/refusal.ts'
import { isAdmin, mayActAs, requireRight } from '../core/rights.ts'
import { actionTypes, appletForms, targetOf } from '../rules/forms.ts'
import { callExternalSystem } from '../rules/externalCall.ts'
import { startRuleEngine } from '../rules/engine.ts'
import { actionTemplate } from '../rules/templates.ts'
import { triggerTypes } from '../rules/triggers.ts'
import type { Service } from '../server.ts'

const manager = userTypes.RCT_MANAGER

/** Rules (applets) that react to telemetry. Administrators manage them, and users with the role for it on their item. */
export const applets: Service = platform => {
  const { get, post, put, delete: remove } = platform.at('vorkanta-react')
  const { records, now } = platform
  const { actionLogs, items, sensorProperties } = records
  const read = appletForms(records)
  startRuleEngine(platform)

  /** Tells whether the caller may manage the rules of an item. */
  function mayManage({ caller }: Call) {
    // The caller's roles are prepared once here, so the returned test can run over a whole
    // collection without repeating this step.
    const rolesOn = itemTree(items).rolesOf(caller.user.id)
    // The group test comes before the role tests, so even an administrator can't manage an item of
    // another group.
    return (item: ItemRecord | undefined) =>
      item !== undefined && item.groupId === caller.group.id && (isAdmin(caller) || rolesOn(item).includes(manager))
  }
  /** Rules whose item was deleted are visible to administrators only. */
  function seenBy(call: Call) {
    const isManaged = mayManage(call)
    // Only these two fields are needed, which lets the log pass an entry's `itemId` as `objectId`
    // and reuse the test.
    return ({ groupId, objectId }: Pick<AppletRecord, 'groupId' | 'objectId'>) =>
      groupId === call.caller.group.id && (items.find(objectId) ? isManaged(items.find(objectId)) : isAdmin(call.caller))
  }
  function appletAt(call: Call<'id'>) {
    const applet = records.applets.get(call.params.id)
    // A rule that the caller may not see is refused as missing instead of as forbidden.
    return seenBy(call)(applet) ? applet : refuseAsMissing()
  }
  function itemIn(call: Call, id: string) {
    const item = items.find(id) ?? refuseForm({ item: [requiredField] })
    requireRight(mayManage(call)(item))
    return item
  }

  /** Reads a rule in a request body. It may act only on items whose rules the caller manages, and on the one that it acted on before. */
  function ruleIn(call: Call, applet?: AppletRecord) {
    const item = itemIn(call, call.body.text('objectId'))
    const rule = read(call.body, item)
    const target = targetOf(rule.actions[0]!)
    // A changed target needs the right to manage it. If the stored rule acts on item 7 and the
    // body still names 7, nothing more is checked; if the body names 9, `itemIn` must accept 9. A
    // new rule has no former target, so its target is checked whenever there is one.
    if (target && target !== (applet && targetOf(applet.actions[0]!))) itemIn(call, target)
    // The group is taken from the checked item, after the spread, so nothing read from the body
    // can override it.
    return { ...rule, groupId: item.groupId, lastModifiedTime: now() }
  }

  // The current item name wins; the name stored in the rule serves once the item is deleted.
  const view = (applet: AppletRecord): Sent<Applet> => ({ ...applet, objectName: items.find(applet.objectId)?.name ?? applet.objectName })

  get('applets', call => {
    const rolesOn = itemTree(items).rolesOf(call.caller.user.id)
    return pageOf(
      records.applets.where(seenBy(call)),
      call.query,
      {
        search: ({ name, objectName }) => [name, objectName],
        sort: ({ name }) => name,
        filters: {
          objectId: ({ objectId }) => objectId,
          objectType: ({ objectType }) => objectType,
          moduleCode: ({ moduleCode }) => moduleCode,
          // Gives one id for each condition, so a rule can belong to several properties.
          propertyId: ({ trigger }) => trigger.conditions.map(({ propertyId }) => propertyId),
          active: ({ active }) => active,
          // These are the caller's own roles on the rule's item. A deleted item has no place in
          // the tree and gives an empty list.
          roleCode: ({ objectId }) => (items.find(objectId) ? rolesOn(items.get(objectId)) : []),
        },
      },
      view,
    )
  })
  get('applets/:id', call => view(appletAt(call)))
  // `ruleIn` is evaluated before `add`, so a refused form stores nothing. A rule is active unless
  // the body says otherwise.
  post('applets', call => view(records.applets.add({ ...ruleIn(call), active: call.body.flag('active') ?? true })))
  put('applets/:id', call => {
    const applet = appletAt(call)
    // Changes the stored record in place. The caller needs access to the rule as it was and the
    // right to manage the item it now names.
    return view(Object.assign(applet, ruleIn(call, applet)))
  })
  remove('applets/:id', call => records.applets.remove(appletAt(call)))
  for (const [name, active] of [
    ['activation', true],
    ['deactivation', false],
  ] as const) {
    post(`applets/:id/${name}`, call => void Object.assign(appletAt(call), { active }))
  }

  // A record holds a single action, which is wrapped in a list for the client. Output kept in
  // several languages is reduced to the caller's, and without output the key is left out.
  const entryView =
    ({ language }: Call) =>
    ({ appletName, triggerType, messagePayload, status, startDate, actionType, output }: ActionLogRecord): Sent<ActionLog> => ({
      appletName,
      triggerType,
      messagePayload,
      executedAction: [
        { status, startDate, actionType, ...(output && { output: typeof output === 'string' ? output : output[language] }) },
      ],
    })
  // The id breaks ties, which keeps the order fixed from page to page: entries 4 and 5 with the
  // same start come out as 5, 4.
  const newestFirst = (entries: ActionLogRecord[]) => entries.sort((one, other) => other.startDate - one.startDate || other.id - one.id)

  get('applets/:id/log', call => {
    const { id } = appletAt(call)
    return pageOf(newestFirst(actionLogs.where(({ appletId }) => appletId === id)), call.query, {}, entryView(call))
  })
  get('appletLog', call => {
    const { query } = call
    const isSeen = seenBy(call)
    // Both limits are inclusive, and a missing one leaves that side open: with only `since` =
    // 1000, an entry started at 1000 or later passes.
    const [since, until] = [query.number('since') ?? -Infinity, query.number('until') ?? Infinity]
    const found = actionLogs.where(
      ({ groupId, itemId, startDate }) => startDate >= since && startDate <= until && isSeen({ groupId, objectId: itemId }),
    )
    return pageOf(
      newestFirst(found),
      query,
      { filters: { appletId: ({ appletId }) => appletId, itemId: ({ itemId }) => itemId } },
      entryView(call),
    )
  })

  get('properties', call => {
    const item = itemIn(call, String(items.get(call.query.text('objectId')).id))
    // An item without telemetry gives an empty page, not a refusal.
    const found = item.telemetrized ? sensorProperties.where(({ itemId }) => itemId === item.id) : []
    return pageOf(found, call.query, { search: ({ name }) => [name] }, ({ id, name, type }) => ({ id, name, type }))
  })
  get('triggerTypes', call => {
    const property = sensorProperties.get(call.query.text('propertyId'))
    // Called for its check alone: the right to see a property's triggers comes from the item that
    // it belongs to.
    itemIn(call, String(property.itemId))
    return { results: triggerTypes.filter(({ propertyType }) => propertyType === property.type) }
  })
  get('actionTypes', () => ({ results: actionTypes }))
  post('triggerActionTemplates', ({ body, language }) => {
    const type = actionTypes.find(({ id }) => String(id) === body.text('actionTypeId')) ?? refuseForm({ action: [requiredField] })
    return { template: actionTemplate(type, body.records('conditions'), language) }
  })

  get('actionTest', () => ({ httpRequest: { uri: '', method: 'GET', headers: {}, body: {} } }))
  post('actionTest', ({ body, caller }) => {
    // The request names no item, so the right is tested for the role as such and not through
    // `itemIn`.
    requireRight(mayActAs(caller, manager))
    return callExternalSystem(body.record('httpRequest'))
  })
}
