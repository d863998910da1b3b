import { computed, inject, type InjectionKey, provide, shallowRef } from 'vue'
import { type ActionPlace, type PageAction, perform } from './actions'

interface Host<At> {
  /** Sorted as the buttons are. */
  table: readonly PageAction<At>[]
  situation: () => At
  reload: () => Promise<unknown>
  /** Called after the shown record was deleted. */
  leave?: () => unknown
}

interface ActionButton extends Pick<PageAction<never>, 'label' | 'icon'> {
  /** For the accessible name of the button. */
  name?: string
  state: { loading: boolean; disable: boolean }
  run: () => Promise<void>
}

const key: InjectionKey<(place: ActionPlace) => ActionButton[]> = Symbol('actions')

/** Provides the actions of a page to all `ActionButtons` in it. */
export function provideActions<At>({ table, situation, reload, leave }: Host<At>) {
  const shown = computed(() => {
    const at = situation()
    return table.filter(({ isShown }) => isShown(at)).map(action => ({ action, name: action.on?.(at) }))
  })

  /** The running action. The other buttons are disabled until the page has been reloaded. */
  const runningAction = shallowRef<PageAction<At>>()
  async function runAction(action: PageAction<At>) {
    const at = situation()
    if (runningAction.value || !(await perform(action, at))) return
    if (action.isLast) return void leave?.()
    runningAction.value = action
    await reload()
    runningAction.value = undefined
  }

  provide(key, place =>
    shown.value
      .filter(({ action }) => action.place === place)
      .map(({ action, name }) => ({
        label: action.label,
        icon: action.icon,
        name,
        state: { loading: runningAction.value === action, disable: Boolean(runningAction.value) && runningAction.value !== action },
        run: () => runAction(action),
      })),
  )
}

export function useActions() {
  const actionsAt = inject(key)
  if (!actionsAt) throw new Error('No page around this offers actions')
  return actionsAt
}
