import type { Run, StageInstance } from '../../records'
import type { ReloadStages } from '../stage/stageScreen'
import { inject, type InjectionKey, nextTick, provide, type Ref, shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import { ServerError } from '@/core/server/server'
import { useShownStage } from './shownStage'

interface Host {
  /** Shows at once what is written into it. */
  production: Ref<Run>
  reload: () => Promise<void>
  /** Asks for the production itself, where the screen turns to something else once it has ended. */
  askItself?: () => Promise<Run>
}

/** For whoever goes on with the stages that the next answer brings, and would take the former ones for them. */
export const stagesOnceLoaded =
  (shown: () => readonly StageInstance[], reload: () => Promise<void>, askItself?: Host['askItself']): ReloadStages =>
  async () => {
    const [before] = shown()
    await reload()
    await nextTick()
    if (shown()[0] !== before) return shown()
    if (!askItself) throw new ServerError(-1)
    return (await askItself()).stages
  }

/** What the parts of a production's screen share. */
function runScreen({ production, reload, askItself }: Host) {
  // One that ends while it is looked at stays as it is: its last stage may still be read.
  const isFinished = Boolean(production.value.endTime)
  const tab = shallowRef<'DETAILS' | 'STAGES'>(useRoute().query.tab === 'STAGES' ? 'STAGES' : 'DETAILS')
  const shown = useShownStage(
    () => production.value,
    (): Record<string, string> => (isFinished ? { tab: tab.value } : {}),
  )

  /** The information about a running production that is open, if any. */
  const openTab = shallowRef<string>()
  function choose(chosen: StageInstance) {
    openTab.value = undefined
    shown.choose(chosen)
  }

  /** Keeps a part that was saved by itself; what follows from it comes with the next answer. */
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
  const reloadStages = stagesOnceLoaded(() => production.value.stages, reload, askItself)

  /** What actions depend on. */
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
  /** The one that is looked at, if there is any. */
  stage: StageInstance | undefined
  /** Shown as a production that has ended: its summary, or one of its stages. */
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

/** For the parts of a production's screen. */
export function useRun(): RunScreen {
  const screen = inject(key)
  if (!screen) throw new Error('This is part of the screen of a production')
  return screen
}
