import { shallowReactive, shallowRef } from 'vue'

export type ToastKind = 'success' | 'info' | 'warning' | 'error'

export interface Toast {
  id: number
  kind: ToastKind
  /** May hold simple markup. */
  text: string
  title?: string
  /** Set after a tick, so that a view that shows the same message can remove the toast before it appears. */
  isDue: boolean
}

export const toasts = shallowReactive<Toast[]>([])
let latest = 0

/** Element that toasts may cover, since it has no controls. */
export const toastPlace = shallowRef<HTMLElement | null>(null)

export function closeToast(toast: Toast) {
  const index = toasts.indexOf(toast)
  if (index >= 0) toasts.splice(index, 1)
}

export function showToast(kind: ToastKind, text: string, title?: string) {
  // Deduplicates errors: several failed requests of a page show one toast.
  if (kind === 'error') toasts.filter(shown => shown.kind === kind && shown.text === text && shown.title === title).forEach(closeToast)
  const toast: Toast = shallowReactive({ id: ++latest, kind, text, title, isDue: false })
  toasts.push(toast)
  setTimeout(() => (toast.isDue = true))
}

/** Removes toasts with this text, for views that show the message themselves. */
export const takeBack = (text: string) => toasts.filter(toast => toast.text === text).forEach(closeToast)

/** Removes error toasts, as on a retry or a navigation, when they no longer apply. */
export const forgetFailures = () => toasts.filter(({ kind }) => kind === 'error').forEach(closeToast)
