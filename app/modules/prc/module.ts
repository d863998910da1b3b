/*
 * Declares the PRC module to the app: its route, its roles, what it offers for items, and its
 * screens with the roles that may open them. The views listed here are dynamic imports, so their
 * code is loaded only when it is asked for. Screens with a `menu` are entries of their own, while
 * those with an `:id` in their path name in `list` the screen to which they belong.
 */
import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'
import { showTab } from '@/items/showTab'
import { requestScreens } from '@/requests/kinds'
import { roles } from '../prd/module'

/**
 * Handed on uncalled to both `offers` and `requestScreens`; the import begins when one of them
 * calls it, and further calls get the same module.
 */
const requests = () => import('./requests/requestKind')
const showOrders = showTab('itemDetails', 'PRC')

/**
 * Has no operators: they work with the activity screens instead, and share only the request
 * screens through `everyone`.
 */
const leaders = ['admin', 'manager', 'supervisor'] as const
/**
 * Narrower than `leaders`: a supervisor gets orders and their archive, but no templates.
 */
const planners = ['admin', 'manager'] as const
const everyone = [...leaders, 'operator'] as const

export default defineModule({
  code: 'PRC',
  icon: 'fa-code-fork',
  route: modules.prc,
  prefix: 'prc',
  roles,
  offers: {
    itemActions: [
      { label: 'show_orders', roles: [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR], run: showOrders },
      { label: 'show_activities', roles: [userTypes.PRD_OPERATOR], exceptAdmins: true, run: showOrders },
    ],
    itemTab: () => import('./itemTab/PrcTab.vue'),
    requests,
  },
  screens: [
    { name: 'activities', roles: ['operator'], menu: { label: 'activities', icon: 'fa-tasks' }, view: () => import('./activities/ActivitiesPage.vue') },
    {
      name: 'activity',
      path: 'activities/:id',
      roles: ['operator'],
      title: { label: 'activity', icon: 'fa-tasks' },
      list: 'activities',
      view: () => import('./activity/ActivityPage.vue'),
    },
    { name: 'activities-archive', roles: ['operator'], menu: { label: 'archive_activities', icon: 'fa-archive' }, view: () => import('./activities/FinishedActivitiesPage.vue') },
    { name: 'orders', roles: leaders, menu: { label: 'orders', icon: 'fa-ticket' }, view: () => import('./orders/OrdersPage.vue') },
    {
      name: 'order',
      path: 'orders/:id',
      roles: leaders,
      title: { label: 'order', icon: 'fa-ticket' },
      list: 'orders',
      keepsOnQuery: true,
      view: () => import('./order/OrderPage.vue'),
    },
    {
      name: 'subpinstance',
      path: 'orders/:id/subproduction/:subId',
      roles: leaders,
      title: { label: 'order', icon: 'fa-ticket' },
      list: 'orders',
      keepsOnQuery: true,
      // The path has two ids: in `orders/7/subproduction/9`, `id` is 7 and `subId` is 9.
      view: () => import('./subProduction/SubProductionPage.vue'),
    },
    { name: 'archives', roles: leaders, menu: { label: 'orders_archive', icon: 'fa-archive' }, view: () => import('./archive/ArchivePage.vue') },
    { name: 'templates', roles: planners, menu: { label: 'templates', icon: 'fa-object-group' }, view: () => import('./templates/TemplatesPage.vue') },
    {
      name: 'template',
      path: 'templates/:id',
      roles: planners,
      title: { label: 'template', icon: 'fa-object-group' },
      list: 'templates',
      keepsOnQuery: true,
      view: () => import('./templates/TemplatePage.vue'),
    },
    ...requestScreens(requests, everyone),
  ],
})
