import type { LineSensor, ProductionInstance } from '../records'
import { inject, type InjectionKey, provide, type Ref } from 'vue'
import { askCurrent } from '@/core/server/upToDate'
import { isModuleActiveForUser } from '@/core/session/authUserUtils'
import { holds } from '@/core/session/permissions'
import { getInstanceById } from '../ProductionService'
import { provideActions } from '../shared/run/pageActions'
import { provideRun } from '../shared/run/useRun'
import { instanceActions } from './instanceActions'
import { useInstanceRequests } from './instanceRequests'

interface Host {
  /** Updated as soon as a change is saved. */
  production: Ref<ProductionInstance>
  /** The line's sensors, where they are known. */
  sensors: () => readonly LineSensor[]
  reload: () => Promise<void>
  deleted: () => void
}

/** State shared by the components of a line's production, in addition to `useRun`. */
function instanceScreen({ production, sensors, reload, deleted }: Host) {
  const reloadStages = async () => (production.value = await askCurrent(() => getInstanceById(production.value.id)))
  const { isFinished, save, situation } = provideRun({ production, reload, reloadStages })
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

/** For components of a line's production. */
export function useInstance(): InstanceScreen {
  const screen = inject(key)
  if (!screen) throw new Error("This is part of the screen of a line's production")
  return screen
}
