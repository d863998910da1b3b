import { shallowReactive, shallowRef } from 'vue'

export type ToastKind = 'success' | 'info' | 'warning' | 'error'

export interface Toast {
  id: number
  kind: ToastKind
  /** May hold simple markup. */
  text: string
  title?: string
  /** A moment after it was called for: until then the screen may have said the same itself. */
  isDue: boolean
}

export const toasts = shallowReactive<Toast[]>([])
let latest = 0

/** What a toast may lie over, since nothing can be pressed there. */
export const toastPlace = shallowRef<HTMLElement | null>(null)

export function closeToast(toast: Toast) {
  const index = toasts.indexOf(toast)
  if (index >= 0) toasts.splice(index, 1)
}

export function showToast(kind: ToastKind, text: string, title?: string) {
  // A page whose five requests all fail says so once.
  if (kind === 'error') toasts.filter(shown => shown.kind === kind && shown.text === text && shown.title === title).forEach(closeToast)
  const toast: Toast = shallowReactive({ id: ++latest, kind, text, title, isDue: false })
  toasts.push(toast)
  setTimeout(() => toast.isDue = true)
}

/** For whatever says the same where it belongs. */
export const takeBack = (text: string) => toasts.filter(toast => toast.text === text).forEach(closeToast)

/** What has failed is no longer true once it is tried again, or the user has gone elsewhere. */
export const forgetFailures = () => toasts.filter(({ kind }) => kind === 'error').forEach(closeToast)
