import type { ModuleRoute } from '@/core/constants'
import type { Notification } from './records'
import { shallowReactive } from 'vue'

/** What a module knows of its own notices. */
export interface NoticeHandler {
  /** Whether to alert the user, who may already be looking at what the notice concerns. */
  showAlert: (notice: Notification) => boolean
  /** Opens what the notice concerns. */
  action: (notice: Notification) => unknown
  icon: (notice: Notification) => string | undefined
  /** May hold simple markup. */
  message: (notice: Notification) => string | undefined
}

const handlers = shallowReactive(new Map<string, NoticeHandler>())

/** Each module registers its handler once; notices of the others have no text. */
export function handleNotices(module: ModuleRoute, handler: NoticeHandler) {
  handlers.set(module, handler)
}

/** `PRODUCTION` in `VORKANTA.PRODUCTION.ORDER_END`. */
export const moduleOf = ({ type }: Notification) => type.code.split('.')[1] ?? ''

export const handlerOf = (notice: Notification) => handlers.get(moduleOf(notice).toLowerCase())
