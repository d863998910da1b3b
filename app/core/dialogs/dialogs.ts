import type { AllowedComponentProps, Component, InjectionKey, VNodeProps } from 'vue'
import { inject, markRaw, shallowReactive } from 'vue'
import { refreshAll } from '../server/upToDate'
import { addOverlay } from './overlays'

type PropsOf<D> = D extends new (...args: never[]) => { $props: infer Props } ? Props : never

/** Result of a dialog: the payload of its `ok` event. */
type AnswerOf<D> = PropsOf<D> extends { onOk?: (answer: infer Answer) => unknown } ? Answer : never

/** Props of a dialog component, without those that every component has. */
type InputsOf<D> = Omit<PropsOf<D>, 'onOk' | keyof VNodeProps | keyof AllowedComponentProps>

export interface OpenDialog {
  id: number
  component: Component
  inputs: object
  /** Whether it is on the screen. */
  isOpen: boolean
  /** Closes with a result; without one, the dialog was dismissed. */
  close: (answer?: unknown) => void
  /** Called after the dialog has disappeared from the screen. */
  gone: () => void
  /** A save can't be cancelled: a dialog that is dismissed while saving stays mounted, and may still return its result. */
  setSaving: (isSaving: boolean) => void
}

export const dialogs = shallowReactive<OpenDialog[]>([])
let latest = 0

/**
 * Opens a dialog, whose code is loaded lazily, and resolves to its result, or undefined if the user dismisses it.
 * If it is dismissed while saving, the result is still returned, unless the user has left the page or opened another dialog meanwhile.
 */
export async function openDialog<D extends Component>(
  load: () => Promise<{ default: D }>,
  inputs: InputsOf<D>,
): Promise<AnswerOf<D> | undefined> {
  const before = latest
  const { default: component } = await load()
  // A second click while the code was loading must not open a second dialog.
  if (dialogs.some(open => open.id > before && open.component === component)) return undefined

  return new Promise(resolve => {
    const page = location.hash
    let isSaving = false
    let isGone = false
    const removeIfDone = () => {
      if (isGone && !isSaving && dialogs.includes(dialog)) dialogs.splice(dialogs.indexOf(dialog), 1)
    }

    const dialog: OpenDialog = shallowReactive({
      id: ++latest,
      component: markRaw(component),
      inputs,
      isOpen: true,
      close(answer?: unknown) {
        // Who has closed it and gone on, to another page or dialog, isn't led elsewhere by the answer.
        const isWanted = dialog.isOpen || (location.hash === page && latest === dialog.id)
        if (answer !== undefined && !isWanted) refreshAll()
        dialog.isOpen = false
        // Remove the overlay first: the caller may navigate on the result, which an open overlay would prevent.
        removeOverlay()
        if (answer !== undefined || !isSaving) resolve(isWanted ? (answer as AnswerOf<D>) : undefined)
      },
      gone() {
        isGone = true
        removeIfDone()
      },
      setSaving(now: boolean) {
        isSaving = now
        if (!now && !dialog.isOpen) resolve(undefined)
        removeIfDone()
      },
    })
    const removeOverlay = addOverlay(dialog.close)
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
