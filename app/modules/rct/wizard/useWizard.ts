import type { Action, ActionCode, ActionParams, ActionType, Applet, AppletId, TriggerCondition } from '../records'
import type { Item } from '@/items/records'
import { shallowRef, watch } from 'vue'
import { useEditor } from '@/core/dialogs/useEditor'
import { draftOf } from '@/core/forms/draft'
import { findNew } from '@/core/forms/findNew'
import { allRows } from '@/core/server/allRows'
import { isSame, mergeInto } from '@/core/forms/merge'
import { useLoad } from '@/core/server/useLoad'
import { type AppletDraft, getAppletById, getApplets, saveApplet, watched } from '../AppletService'
import { getTemplate } from '../RctActionTestService'
import { getProperties } from '../RctPropertiesService'
import { getActions, getActionTemplate, getTriggers } from '../TriggerActionsService'

/** What the default parameters are proposed for. */
interface Proposed {
  applet: AppletDraft
  action: Action
  conditions: TriggerCondition[]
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
const findSimilar = ({ name, objectId }: AppletDraft) => allRows(page => getApplets({ ...page, search: name.trim() }, { objectId }))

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
  const draft = () => editor.value?.draft
  /** The last step that was reached, as the data of a step is loaded when it is first needed. */
  const reached = shallowRef(0)
  const watchedIds = () => draft()?.trigger.conditions.map(({ propertyId }) => propertyId) ?? []

  const properties = useLoad(
    async objectId =>
      (await getProperties(objectId)).results.map(({ id: propertyId, name: propertyName, type: propertyType }): TriggerCondition => ({
        propertyId,
        propertyName,
        type: { propertyType },
        values: [],
      })),
    { of: () => (reached.value >= 1 && draft()?.objectId) || null },
  )
  const triggers = useLoad(
    async () => {
      const ids = watchedIds()
      const answers = await Promise.all(ids.map(propertyId => getTriggers('TEL', propertyId)))
      return new Map(ids.map((propertyId, index) => [propertyId, answers[index]!.results]))
    },
    // A text, as only other properties are another subject.
    { of: () => (reached.value >= 2 && watchedIds().join()) || null },
  )
  const actions = useLoad(async () => (await getActions()).results, { of: () => reached.value >= 3 || null })

  /** Set while the parameters are shown. */
  const proposed = shallowRef<Proposed | null>(null)
  /** The default parameters; after a change of the conditions also those for the former ones. */
  const params = useLoad(
    async asked => {
      const { applet, action, conditions } = asked
      const propose = (conditions: TriggerCondition[]) =>
        paramsFor[action.type.code]({ ...applet, trigger: { ...applet.trigger, conditions } }, action.type)
      const needed = !action.json ? [conditions] : isSame(conditions, proposedFor) ? [] : [conditions, proposedFor]
      const [now, before] = await Promise.all(needed.map(propose))
      return { ...asked, now, before }
    },
    { of: () => proposed.value },
  )
  // Updates the default texts that the user hasn't edited.
  watch(
    () => params.value,
    found => {
      if (!found) return
      const { action, conditions, now, before } = found
      if (!action.json) Object.assign(action, { json: now })
      else if (now) mergeInto(action.json, { read: before! }, now)
      proposedFor = conditions
    },
    { flush: 'sync' },
  )

  return {
    editor,
    loads: { properties, triggers, actions, params },

    /** Loads the data of a step. */
    enter(this: void, step: number) {
      const applet = editor.value!.draft
      reached.value = Math.max(reached.value, step)
      proposed.value = step === 4 ? { applet, action: applet.actions[0]!, conditions: draftOf(applet.trigger).conditions } : null
    },

    /** Also resets conditions and action, since they depend on the item. */
    chooseItem(this: void, chosen: Pick<Item, 'id' | 'name'> | null | undefined) {
      const trigger = emptyApplet().trigger
      Object.assign(editor.value!.draft, { objectId: chosen?.id, objectName: chosen?.name, trigger, actions: [] })
    },

    toggle(candidate: TriggerCondition) {
      const { trigger } = editor.value!.draft
      const isWatched = trigger.conditions.some(({ propertyId }) => propertyId === candidate.propertyId)
      trigger.conditions = isWatched
        ? trigger.conditions.filter(({ propertyId }) => propertyId !== candidate.propertyId)
        : [...trigger.conditions, draftOf(candidate)]
    },

    /** Also resets the parameters, since they depend on the type of action. */
    chooseAction(type: ActionType) {
      editor.value!.draft.actions = [{ type } as Action]
    },
  }
}
export type Wizard = ReturnType<typeof useWizard>
