import type { ModuleRoute } from '@/core/constants'
import { type Component, shallowReactive } from 'vue'
import { getOffers } from '@/core/pages/SideMenuService'
import { moduleOf, type Notification } from './records'

/** Provided by each module for its notices. */
export interface NoticeHandler {
  /** Whether to alert the user; false if he is already looking at the record. */
  showAlert: (notice: Notification) => boolean
  /** Opens the page of the record. */
  action: (notice: Notification) => unknown
  icon: (notice: Notification) => string | undefined
  /** Component that shows the text, with the prop `notice`. It has to escape user input. */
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

/** Loads the handlers of all modules, since they are needed as soon as a notice arrives. */
export async function loadHandlers() {
  await Promise.all(
    getOffers('notices').map(async ({ route, offer }) => {
      if (route && !handlers.has(route)) handleNotices(route, (await offer()).default)
    }),
  )
}

/** Undefined for notices of unknown modules. */
export const handlerOf = (notice: Notification) => handlers.get(moduleOf(notice).toLowerCase())
