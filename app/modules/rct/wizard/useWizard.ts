import type { Action, ActionCode, ActionParams, ActionType, Applet, AppletId, TriggerCondition, TriggerType } from '../records'
import type { Item } from '@/items/records'
import type { PropertyId } from '@/modules/tel/records'
import { shallowReactive } from 'vue'
import { useEditor } from '@/core/dialogs/useEditor'
import { draftOf } from '@/core/forms/draft'
import { findNew } from '@/core/forms/findNew'
import { isSame, mergeInto } from '@/core/forms/merge'
import { type Loaded, useLoad, useLaterLoads } from '@/core/server/useLoad'
import { type AppletDraft, getAppletById, getApplets, saveApplet, watched } from '../AppletService'
import { getTemplate } from '../RctActionTestService'
import { getProperties } from '../RctPropertiesService'
import { getActions, getActionTemplate, getTriggers } from '../TriggerActionsService'

/** Data of the steps, loaded lazily. Setting one to undefined reloads it. */
interface Loads {
  properties?: Loaded<TriggerCondition[]>
  triggers?: Loaded<Map<PropertyId, TriggerType[]>>
  actions?: Loaded<ActionType[]>
  params?: Loaded<Action>
}

const emptyApplet = (): AppletDraft => ({
  name: '',
  active: true,
  ...watched,
  trigger: { conditions: [], occurrences: 1, timeFrame: 0 },
  actions: [],
})

/** Default parameters by type of action. */
const paramsFor: { [Code in ActionCode]: (applet: AppletDraft, type: ActionType) => Promise<ActionParams[Code]> } = {
  MNT_REQUEST_OPENING: requestFor,
  NOTIFICATION_DELIVERY: async (applet, type) => ({ info: await templateFor(applet, type), recipients: { users: [], categories: [] } }),
  MNT_ACTIVITY_PLANNING: async (applet, type) => ({
    type: 'DEADLINE',
    daysDeadline: 0,
    checkList: [],
    questions: [],
    request: await requestFor(applet, type),
  }),
  PRD_STAGE_ADVANCEMENT: () => Promise.resolve({}),
  EXTERNAL_SYSTEM: getTemplate,
}
/** Returns an empty object if there is no template. */
const templateFor = async <Template extends object>({ trigger }: AppletDraft, { id }: ActionType) => ({
  ...(await getActionTemplate<Template>(trigger.conditions, id)).template,
})
async function requestFor(applet: AppletDraft, type: ActionType): Promise<ActionParams['MNT_REQUEST_OPENING']> {
  const template = await templateFor<ActionParams['MNT_REQUEST_OPENING']>(applet, type)
  return { maintenanceAssistances: [], ...template, item: { id: applet.objectId!, name: applet.objectName! } }
}

/** Properties that are merged as a whole when somebody else has changed the rule. */
const together = ['objectId', 'objectName', 'trigger', 'actions'] as const
/** For finding a new rule after a lost response. */
const findSimilar = async ({ name, objectId }: AppletDraft) => (await getApplets({ search: name.trim() }, { objectId })).results

/** State of the wizard for automation rules. */
export function useWizard(id: AppletId | undefined, item: Pick<Item, 'id' | 'name'> | undefined, done: (saved: Applet) => void) {
  /** Conditions for which the default parameters were loaded. */
  let proposedFor: TriggerCondition[] = []
  const editor = useLoad(async () => {
    const shown: AppletDraft = id === undefined ? emptyApplet() : await getAppletById(id)
    if (item && !shown.objectId) Object.assign(shown, { objectId: item.id, objectName: item.name })
    proposedFor = shown.trigger.conditions
    return useEditor(
      shown,
      saveApplet,
      done,
      id === undefined ? { find: findNew(findSimilar) } : { reread: () => getAppletById(id), together },
    )
  })
  const loads = shallowReactive<Loads>({})
  const loadOnce = useLaterLoads()

  function loadProperties({ objectId }: AppletDraft) {
    return loadOnce(async () =>
      (await getProperties(objectId!)).results.map(({ id: propertyId, name: propertyName, type: propertyType }): TriggerCondition => ({
        propertyId,
        propertyName,
        type: { propertyType },
        values: [],
      })),
    )
  }
  function loadTriggers({ trigger }: AppletDraft) {
    const ids = trigger.conditions.map(({ propertyId }) => propertyId)
    return loadOnce(async () => {
      const answers = await Promise.all(ids.map(propertyId => getTriggers('TEL', propertyId)))
      return new Map(ids.map((propertyId, index) => [propertyId, answers[index]!.results]))
    })
  }
  /** After a change of the conditions, updates the default texts that the user hasn't edited. */
  function loadParams(applet: AppletDraft) {
    const action = applet.actions[0]!
    const { conditions } = draftOf(applet.trigger)
    const propose = (conditions: TriggerCondition[]) =>
      paramsFor[action.type.code]({ ...applet, trigger: { ...applet.trigger, conditions } }, action.type)
    return loadOnce(async () => {
      if (!action.json) Object.assign(action, { json: await propose(conditions) })
      else if (!isSame(conditions, proposedFor)) {
        const [before, now] = await Promise.all([proposedFor, conditions].map(propose))
        mergeInto(action.json, { read: before! }, now!)
      }
      proposedFor = conditions
      return action
    })
  }

  return {
    editor,
    loads,

    /** Loads the data of a step. */
    enter(this: void, step: number) {
      const applet = editor.value!.draft
      if (step === 1 && applet.objectId) loads.properties ??= loadProperties(applet)
      if (step === 2) loads.triggers ??= loadTriggers(applet)
      if (step === 3) loads.actions ??= loadOnce(async () => (await getActions()).results)
      if (step === 4) loads.params = loadParams(applet)
    },

    /** Also resets conditions and action, since they depend on the item. */
    chooseItem(this: void, chosen: Pick<Item, 'id' | 'name'> | null | undefined) {
      const applet = editor.value!.draft
      Object.assign(applet, { objectId: chosen?.id, objectName: chosen?.name, trigger: emptyApplet().trigger, actions: [] })
      Object.assign(loads, { triggers: undefined, params: undefined, properties: chosen ? loadProperties(applet) : undefined })
    },

    toggle(candidate: TriggerCondition) {
      const { trigger } = editor.value!.draft
      const isWatched = trigger.conditions.some(({ propertyId }) => propertyId === candidate.propertyId)
      trigger.conditions = isWatched
        ? trigger.conditions.filter(({ propertyId }) => propertyId !== candidate.propertyId)
        : [...trigger.conditions, draftOf(candidate)]
      loads.triggers = undefined
    },

    /** Also resets the parameters, since they depend on the type of action. */
    chooseAction(type: ActionType) {
      editor.value!.draft.actions = [{ type } as Action]
      loads.params = undefined
    },
  }
}
export type Wizard = ReturnType<typeof useWizard>
