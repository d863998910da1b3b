import type { Action, ActionCode, ActionParams, ActionType, Applet, AppletId, TriggerCondition, TriggerType } from '../records'
import type { Item } from '@/items/records'
import type { PropertyId } from '@/modules/tel/records'
import { shallowReactive } from 'vue'
import { useEditor } from '@/core/dialogs/useEditor'
import { draftOf } from '@/core/forms/draft'
import { findNew } from '@/core/forms/findNew'
import { isSame, merge } from '@/core/forms/merge'
import { type Loaded, useLoad, useLaterLoads } from '@/core/server/useLoad'
import { type AppletDraft, getAppletById, getApplets, saveApplet, watched } from '../AppletService'
import { getTemplate } from '../RctActionTestService'
import { getProperties } from '../RctPropertiesService'
import { getActions, getActionTemplate, getTriggers } from '../TriggerActionsService'

/** Everything that the steps load, each when it is first needed. What is missing is loaded anew. */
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

/** What an action begins with, by its kind. */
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
/** Whoever gets none begins with nothing. */
const templateFor = async <Template extends object>({ trigger }: AppletDraft, { id }: ActionType) => ({
  ...(await getActionTemplate<Template>(trigger.conditions, id)).template,
})
async function requestFor(applet: AppletDraft, type: ActionType): Promise<ActionParams['MNT_REQUEST_OPENING']> {
  const template = await templateFor<ActionParams['MNT_REQUEST_OPENING']>(applet, type)
  return { maintenanceAssistances: [], ...template, item: { id: applet.objectId!, name: applet.objectName! } }
}

/** What only fits together as one of several people has left it. */
const together = ['objectId', 'objectName', 'trigger', 'actions'] as const
/** Gives those among which a new one is, should it be saved. */
const findSimilar = async ({ name, objectId }: AppletDraft) => (await getApplets({ search: name.trim() }, { objectId })).results

/** A rule on its way through the steps. */
export function useWizard(id: AppletId | undefined, item: Pick<Item, 'id' | 'name'> | undefined, done: (saved: Applet) => void) {
  /** Those that the present parameters of the action were proposed for. */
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
  /** With other conditions, what nobody has changed of the proposed parameters is proposed anew. */
  function loadParams(applet: AppletDraft) {
    const action = applet.actions[0]!
    const { conditions } = draftOf(applet.trigger)
    const propose = (conditions: TriggerCondition[]) =>
      paramsFor[action.type.code]({ ...applet, trigger: { ...applet.trigger, conditions } }, action.type)
    return loadOnce(async () => {
      if (!action.json) Object.assign(action, { json: await propose(conditions) })
      else if (!isSame(conditions, proposedFor)) {
        const [before, now] = await Promise.all([proposedFor, conditions].map(propose))
        Object.assign(action.json, merge({ read: before! }, action.json, now!))
      }
      proposedFor = conditions
      return action
    })
  }

  return {
    editor,
    loads,

    /** Brings what a step needs. */
    enter(this: void, step: number) {
      const applet = editor.value!.draft
      if (step === 1 && applet.objectId) loads.properties ??= loadProperties(applet)
      if (step === 2) loads.triggers ??= loadTriggers(applet)
      if (step === 3) loads.actions ??= loadOnce(async () => (await getActions()).results)
      if (step === 4) loads.params = loadParams(applet)
    },

    /** Without one, what was said of the former item goes too. */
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

    /** Every kind of action has parameters of its own. */
    chooseAction(type: ActionType) {
      editor.value!.draft.actions = [{ type } as Action]
      loads.params = undefined
    },
  }
}
export type Wizard = ReturnType<typeof useWizard>
