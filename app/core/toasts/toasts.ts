import { shallowReactive, shallowRef, toRaw } from 'vue'

export type ToastKind = 'success' | 'info' | 'warning' | 'error'

export interface Toast {
  id: number
  kind: ToastKind
  /** May hold simple markup. */
  text: string
  title?: string
  /** The failed requests that it tells of. */
  requests: string[]
  /** Only reloading the program helps, so it stays until it is closed. */
  offersReload?: boolean
}

export const toasts = shallowReactive<Toast[]>([])
let latest = 0

/** Element that toasts may cover, since it has no controls. */
export const toastPlace = shallowRef<HTMLElement | null>(null)

export function closeToast(toast: Toast) {
  const index = toasts.indexOf(toast)
  if (index >= 0) toasts.splice(index, 1)
}

/** A message of failure goes when its `request` is sent again, when the user closes it, or when its time is up. */
export function showToast(
  kind: ToastKind,
  text: string,
  title?: string,
  { request, offersReload }: { request?: string; offersReload?: boolean } = {},
) {
  // Several failed requests of a page show one toast.
  const same = kind === 'error' ? toasts.filter(shown => shown.kind === kind && shown.text === text && shown.title === title) : []
  same.forEach(closeToast)
  toasts.push({
    id: ++latest,
    kind,
    text,
    title,
    requests: [...same.flatMap(({ requests }) => requests), ...(request ? [request] : [])],
    offersReload,
  })
}

/** Removes toasts with this text, which no longer holds. */
export const takeBack = (text: string) => toasts.filter(toast => toast.text === text).forEach(closeToast)

/** Removes the message about an earlier failure of this request, which is being sent again. */
export function forgetFailure(request: string) {
  // Not tracked: a component that loads something when it is drawn would be drawn again with every message.
  for (const toast of toRaw(toasts).filter(({ requests }) => requests.includes(request))) {
    toast.requests = toast.requests.filter(failed => failed !== request)
    if (!toast.requests.length) closeToast(toast)
  }
}
