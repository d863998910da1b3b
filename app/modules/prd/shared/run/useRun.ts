import type { Run, StageInstance } from '../../records'
import type { ReloadStages } from '../stage/stageScreen'
import { inject, type InjectionKey, provide, type Ref, shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import { useShownStage } from './shownStage'

interface Host {
  /** Updated as soon as a change is saved. */
  production: Ref<Run>
  reload: () => Promise<void>
  /** For dialogs, which tell a failure themselves: reads the production by its id, and shows it on the page. */
  reloadStages: ReloadStages
}

/** State shared by the components of a production's page. */
function runScreen({ production, reload, reloadStages }: Host) {
  // Not reactive on purpose: a production that ends while it is shown keeps this layout, so that its last stage stays readable.
  const isFinished = Boolean(production.value.endTime)
  const tab = shallowRef<'DETAILS' | 'STAGES'>(useRoute().query.tab === 'STAGES' ? 'STAGES' : 'DETAILS')
  const shown = useShownStage(
    () => production.value,
    (): Record<string, string> => (isFinished ? { tab: tab.value } : {}),
  )

  /** The open tab of a running production. */
  const openTab = shallowRef<string>()
  function choose(chosen: StageInstance) {
    openTab.value = undefined
    shown.choose(chosen)
  }

  /** Shows a saved change at once, then reloads, as the server updates other fields too. */
  function save(changes: Partial<Run>) {
    production.value = { ...production.value, ...changes }
    void reload()
  }
  function saveStage(saved: StageInstance) {
    const { stages, currentStage } = production.value
    save({
      stages: stages.map(shown => (shown.id === saved.id ? saved : shown)),
      currentStage: currentStage?.id === saved.id ? saved : currentStage,
    })
  }

  /** What determines the available actions. */
  const situation = (): RunSituation => ({
    stage: shown.stage.value,
    view: !isFinished ? 'running' : tab.value === 'STAGES' ? 'stages' : 'summary',
    reloadStages,
  })

  return {
    production,
    isFinished,
    tab,
    openTab,
    stage: shown.stage,
    showHint: shown.showHint,
    choose,
    save,
    saveStage,
    reload,
    reloadStages,
    situation,
  }
}

export interface RunSituation {
  /** The selected stage. */
  stage: StageInstance | undefined
  /** `summary` and `stages` are the two views of a production that has ended. */
  view: 'running' | 'summary' | 'stages'
  reloadStages: ReloadStages
}

type RunScreen = ReturnType<typeof runScreen>
const key: InjectionKey<RunScreen> = Symbol('production')

export function provideRun(host: Host) {
  const screen = runScreen(host)
  provide(key, screen)
  return screen
}

/** For components of a production's page. */
export function useRun(): RunScreen {
  const screen = inject(key)
  if (!screen) throw new Error('This is part of the screen of a production')
  return screen
}
