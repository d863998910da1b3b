import type { ModuleRoute } from '@/core/constants'
import { type Component, shallowReactive } from 'vue'
import { getOffers } from '@/core/pages/SideMenuService'
import { moduleOf, type Notification } from './records'

/** What a module knows of its own notices. */
export interface NoticeHandler {
  /** Whether to alert the user, who may already be looking at what the notice concerns. */
  showAlert: (notice: Notification) => boolean
  /** Opens what the notice concerns. */
  action: (notice: Notification) => unknown
  icon: (notice: Notification) => string | undefined
  /** Draws what the notice says, with the input `notice`; what people have typed stays text there. */
  message: Component
}

declare module '@/core/pages/pages' {
  interface Offers {
    notices: () => Promise<{ default: NoticeHandler }>
  }
}

const handlers = shallowReactive(new Map<string, NoticeHandler>())

export function handleNotices(module: ModuleRoute, handler: NoticeHandler) {
  handlers.set(module, handler)
}

/** Brings the handlers of all modules: the first notice needs the one of its module at once. */
export async function loadHandlers() {
  await Promise.all(
    getOffers('notices').map(async ({ route, offer }) => {
      if (route && !handlers.has(route)) handleNotices(route, (await offer()).default)
    }),
  )
}

/** Notices of other modules have neither text nor icon, and lead nowhere. */
export const handlerOf = (notice: Notification) => handlers.get(moduleOf(notice).toLowerCase())
