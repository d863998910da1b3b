/*
 * Registers the rules module with the application: its roles, what it offers outside its own
 * pages, and its screens. Views, tab and notices are given as import functions, so their code is
 * loaded only when such a function is called.
 */
import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'
import { showTab } from '@/items/showTab'

/**
 * These are keys of `roles` below, whereas `itemActions` lists user types directly.
 */
const everyone = ['admin', 'manager'] as const

export default defineModule({
  code: 'RCT',
  icon: 'fa-bolt',
  route: modules.rct,
  prefix: 'rct',
  roles: { admin: userTypes.ADMIN, manager: userTypes.RCT_MANAGER },
  offers: {
    itemActions: [{ label: 'show_applets', roles: [userTypes.RCT_MANAGER], run: showTab('itemDetails', 'RCT') }],
    itemTab: () => import('./applets/RctTab.vue'),
    notices: () => import('./RctNotifService'),
  },
  screens: [
    { name: 'applets', roles: everyone, menu: { label: 'applets', icon: 'fa-rocket' }, view: () => import('./applets/AppletsPage.vue') },
    {
      name: 'applet',
      path: 'applets/:id',
      roles: everyone,
      title: { label: 'applet_details', icon: 'fa-rocket' },
      list: 'applets',
      keepsOnQuery: true,
      view: () => import('./applet/AppletPage.vue'),
    },
    { name: 'log', roles: everyone, menu: { label: 'executed_actions', icon: 'fa-bolt' }, view: () => import('./log/LogPage.vue') },
  ],
})
