import type { LineSensor, ProductionInstance } from '../records'
import { inject, type InjectionKey, provide, type Ref } from 'vue'
import { isModuleActiveForUser } from '@/core/session/authUserUtils'
import { holds } from '@/core/session/permissions'
import { getInstanceById } from '../ProductionService'
import { provideActions } from '../shared/run/pageActions'
import { provideRun } from '../shared/run/useRun'
import { instanceActions } from './instanceActions'
import { useInstanceRequests } from './instanceRequests'

interface Host {
  /** Shows at once what is written into it. */
  production: Ref<ProductionInstance>
  /** What counts the pieces, where that is known. */
  sensors: () => readonly LineSensor[]
  reload: () => Promise<void>
  deleted: () => void
}

/** What the parts of a line's production share, besides what they share with every other production. */
function instanceScreen({ production, sensors, reload, deleted }: Host) {
  async function askItself() {
    const now = await getInstanceById(production.value.id)
    // Once it has ended, its line shows something else.
    if (!now.endTime) production.value = now
    return now
  }
  const { isFinished, save, situation } = provideRun({ production, reload, askItself })
  provideActions({
    table: instanceActions,
    situation: () => ({
      ...situation(),
      production: production.value,
      isOperator: holds('ROUTE.PRD.PRD_OPERATOR'),
      hasWarehouse: isModuleActiveForUser('WRH'),
    }),
    reload,
    leave: deleted,
  })
  return { production, isFinished, sensors, reload, ...useInstanceRequests(production, save) }
}

type InstanceScreen = ReturnType<typeof instanceScreen>
const key: InjectionKey<InstanceScreen> = Symbol('production on a line')

export function provideInstance(host: Host) {
  const screen = instanceScreen(host)
  provide(key, screen)
  return screen
}

/** For what only productions on lines have. */
export function useInstance(): InstanceScreen {
  const screen = inject(key)
  if (!screen) throw new Error("This is part of the screen of a line's production")
  return screen
}
