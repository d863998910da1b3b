import type { AllowedComponentProps, Component, InjectionKey, VNodeProps } from 'vue'
import { inject, markRaw, shallowReactive } from 'vue'
import { showCodeLoadError } from '../codeLoadError'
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
  /** Whether it is on the screen. */
  isOpen: boolean
  /** Closes with an answer; without one the dialog was dismissed. */
  close: (answer?: unknown) => void
  /** Called when it has left the screen. */
  gone: () => void
  /** What is being saved can't be called back: until it is done, a dismissed dialog may still bring its answer. */
  setSaving: (isSaving: boolean) => void
}

export const dialogs = shallowReactive<OpenDialog[]>([])
let latest = 0

async function codeOf<D>(load: () => Promise<{ default: D }>): Promise<D> {
  try {
    return (await load()).default
  }
  catch (error) {
    showCodeLoadError()
    throw error
  }
}

/**
 * Shows a dialog, loading its code at the first time, and waits for its answer: there is none when the user just
 * closes it. What was being saved then still answers, but not to a page that the user has left meanwhile.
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
    const page = location.hash
    let isSaving = false
    let isGone = false
    const leave = () => {
      if (isGone && !isSaving && dialogs.includes(dialog)) dialogs.splice(dialogs.indexOf(dialog), 1)
    }

    const dialog: OpenDialog = shallowReactive({
      id: ++latest,
      component: markRaw(component),
      inputs,
      isOpen: true,
      close(answer?: unknown) {
        const isWanted = dialog.isOpen || location.hash === page
        dialog.isOpen = false
        // Off the stack first: what the answer leads to may be another page.
        takeOff()
        if (answer !== undefined || !isSaving) resolve(isWanted ? answer as AnswerOf<D> : undefined)
      },
      gone() {
        isGone = true
        leave()
      },
      setSaving(now: boolean) {
        isSaving = now
        if (!now && !dialog.isOpen) resolve(undefined)
        leave()
      },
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
