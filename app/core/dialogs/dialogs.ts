import type { AllowedComponentProps, Component, InjectionKey, VNodeProps } from 'vue'
import { inject, markRaw, shallowReactive } from 'vue'
import { t } from '../texts/translationsService'
import { showToast } from '../toasts/toasts'
import { addOverlay } from './overlays'

type PropsOf<D> = D extends new (...args: never[]) => { $props: infer Props } ? Props : never

/** What a dialog hands back: the payload of its `ok` event. */
type AnswerOf<D> = PropsOf<D> extends { onOk?: (answer: infer Answer) => unknown } ? Answer : never

/** The inputs of a dialog, without what every component takes. */
type InputsOf<D> = Omit<PropsOf<D>, 'onOk' | keyof VNodeProps | keyof AllowedComponentProps>

export interface OpenDialog {
  id: number
  component: Component
  inputs: object
  isOpen: boolean
  /** Closes with an answer; without one the dialog was dismissed. */
  close: (answer?: unknown) => void
  /** Called when it has left the screen. */
  gone: () => void
}

export const dialogs = shallowReactive<OpenDialog[]>([])
let latest = 0

async function codeOf<D>(load: () => Promise<{ default: D }>): Promise<D> {
  try {
    return (await load()).default
  }
  catch (error) {
    showToast('error', t('part_not_loaded'))
    throw error
  }
}

/**
 * Shows a dialog, loading its code at the first time, and waits for its answer:
 * there is none when the user just closes it.
 */
export async function openDialog<D extends Component>(
  load: () => Promise<{ default: D }>,
  inputs: InputsOf<D>,
): Promise<AnswerOf<D> | undefined> {
  const before = latest
  const component = await codeOf(load)
  // Whoever clicked again while the code was on its way wants one dialog.
  if (dialogs.some(open => open.id > before && open.component === component)) return undefined

  return new Promise((resolve) => {
    const dialog: OpenDialog = shallowReactive({
      id: ++latest,
      component: markRaw(component),
      inputs,
      isOpen: true,
      close(answer?: unknown) {
        if (!dialog.isOpen) return
        dialog.isOpen = false
        // Off the stack first: what the answer leads to may be another page.
        takeOff()
        resolve(answer as AnswerOf<D> | undefined)
      },
      gone: () => dialogs.splice(dialogs.indexOf(dialog), 1),
    })
    const takeOff = addOverlay(dialog.close)
    dialogs.push(dialog)
  })
}

export const dialogKey: InjectionKey<OpenDialog> = Symbol('dialog')

/** The dialog that a component is shown in. */
export function useDialog(): OpenDialog {
  const dialog = inject(dialogKey)
  if (!dialog) throw new Error('A dialog is opened with openDialog')
  return dialog
}
