import { shallowReactive } from 'vue'

export type ToastKind = 'success' | 'info' | 'warning' | 'error'

export interface Toast {
  id: number
  kind: ToastKind
  /** May hold simple markup. */
  text: string
  title?: string
}

export const toasts = shallowReactive<Toast[]>([])
let latest = 0

/** Errors are read, often while something else happens; the rest is noticed. */
const duration: Record<ToastKind, number> = { success: 4000, info: 6000, warning: 8000, error: 8000 }

export function closeToast(toast: Toast) {
  const index = toasts.indexOf(toast)
  if (index >= 0) toasts.splice(index, 1)
}

export function showToast(kind: ToastKind, text: string, title?: string) {
  // A page whose five requests all fail says so once.
  const same = kind === 'error' && toasts.find(shown => shown.kind === kind && shown.text === text && shown.title === title)
  if (same) closeToast(same)
  const toast: Toast = { id: ++latest, kind, text, title }
  toasts.push(toast)
  setTimeout(closeToast, duration[kind], toast)
}
