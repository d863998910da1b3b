import type { LineSensor, ProductionInstance, StageInstance } from '../records'
import type { ReloadStages } from '../shared/stage/stageScreen'
import { computed, inject, type InjectionKey, nextTick, provide, type Ref, shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import { useServerTime } from '@/core/dates/serverTime'
import { ServerError } from '@/core/server/server'
import { isModuleActiveForUser } from '@/core/session/authUserUtils'
import { holds } from '@/core/session/permissions'
import { type InstanceAction, instanceActions, perform, type Situation } from './instanceActions'
import { useInstanceRequests } from './instanceRequests'
import { useShownStage } from './shownStage'

export const summaryTabs = { DETAILS: 'informations', STAGES: 'stages' } as const
export type SummaryTab = keyof typeof summaryTabs

interface Host {
  /** Shows at once what is written into it. */
  production: Ref<ProductionInstance>
  /** What counts the pieces, where that is known. */
  sensors: () => readonly LineSensor[]
  reload: () => Promise<void>
  deleted: () => void
}

/** What the parts of a production's screen share. */
function instanceScreen({ production, sensors, reload, deleted }: Host) {
  // One that ends while it is looked at stays as it is: its last stage may still be read.
  const isFinished = Boolean(production.value.endTime)
  const tab = shallowRef<SummaryTab>(useRoute().query.tab === 'STAGES' ? 'STAGES' : 'DETAILS')
  const shown = useShownStage(() => production.value, (): Record<string, string> => isFinished ? { tab: tab.value } : {})

  const { stage, showHint } = shown
  /** The information about a running production that is open, if any. */
  const openTab = shallowRef<string>()
  function choose(chosen: StageInstance) {
    openTab.value = undefined
    shown.choose(chosen)
  }

  /** Keeps a part that was saved by itself; what follows from it comes with the next answer. */
  function save(changes: Partial<ProductionInstance>) {
    production.value = { ...production.value, ...changes }
    void reload()
  }
  function saveStage(saved: StageInstance) {
    const { stages, currentStage } = production.value
    save({ stages: stages.map(shown => shown.id === saved.id ? saved : shown), currentStage: currentStage?.id === saved.id ? saved : currentStage })
  }
  const reloadStages: ReloadStages = async () => {
    const before = production.value
    await reload()
    await nextTick()
    // Whoever asks would take the former stages for the present ones.
    if (production.value === before) throw new ServerError(-1)
    return production.value.stages
  }

  const now = useServerTime(() => production.value.now)
  const situation = (): Situation | undefined => stage.value && {
    production: production.value, stage: stage.value,
    // Read when it is needed: the buttons needn't be drawn again every second.
    get now() { return now.value },
    view: !isFinished ? 'running' : tab.value === 'STAGES' ? 'stages' : 'summary',
    isOperator: holds('ROUTE.PRD.PRD_OPERATOR'), hasWarehouse: isModuleActiveForUser('WRH'),
  }
  const actions = computed(() => {
    const at = situation()
    return at ? instanceActions.filter(({ isShown }) => isShown(at)) : []
  })

  /** Until the page shows what has come of it, nothing else is begun. */
  const underWay = shallowRef<InstanceAction>()
  async function take(action: InstanceAction) {
    const at = situation()
    if (underWay.value || !at || !await perform(action, at)) return
    if (action.label === 'delete_production') return deleted()
    underWay.value = action
    await reload()
    underWay.value = undefined
  }

  return {
    production, sensors, isFinished, tab, openTab, stage, showHint, choose, save, saveStage, reload, reloadStages, actions, underWay, take,
    ...useInstanceRequests(production, save),
  }
}

type InstanceScreen = ReturnType<typeof instanceScreen>
const key: InjectionKey<InstanceScreen> = Symbol('production')

export function provideInstance(host: Host) {
  const screen = instanceScreen(host)
  provide(key, screen)
  return screen
}

/** For the parts of a production's screen. */
export function useInstance(): InstanceScreen {
  const screen = inject(key)
  if (!screen) throw new Error('This is part of the screen of a production')
  return screen
}
