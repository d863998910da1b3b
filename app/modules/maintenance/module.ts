/*
 * Declares the maintenance module: its roles, what it offers to other parts of the program, and
 * its screens. defineModule turns the declaration into pages, whose paths are then adjusted before
 * the module is exported. Views and services are imported inside functions, so their code is
 * loaded only when such a function is called.
 */
import { modules, userTypes } from '@/core/constants'
import { type AppModule, defineModule } from '@/core/pages/pages'
import { requestScreens } from '@/requests/kinds'

const requests = () => import('./requests/requestKind')

/**
 * These are keys of the roles object below, not role codes. Operators are left out, so they get
 * neither the planning screen nor the page of an activity.
 */
const planners = ['admin', 'maintAssistant', 'supervisor', 'manager'] as const
const everyone = ['admin', 'operator', 'maintAssistant', 'supervisor', 'manager'] as const

/**
 * The pages are taken apart from the rest because their paths are rewritten below.
 */
const { pages, ...frame } = defineModule({
  code: 'MNT',
  icon: 'fa-wrench',
  route: modules.maintenance,
  prefix: 'mnt',
  roles: {
    admin: userTypes.ADMIN,
    maintAssistant: userTypes.MNT_MAINTENANCE_ASSISTANCE,
    operator: userTypes.MNT_OPERATOR,
    manager: userTypes.MNT_MANAGER,
    supervisor: userTypes.MNT_SUPERVISOR,
  },
  offers: {
    itemActions: [
      {
        label: 'show_request_for_assistance',
        roles: [userTypes.MNT_MANAGER, userTypes.MNT_MAINTENANCE_ASSISTANCE, userTypes.MNT_OPERATOR],
        // The assertion on currentRequest in run relies on this condition. The next action has the
        // opposite one, so an item fits either its existing request or a new one, never both.
        fits: ({ currentRequest }) => Boolean(currentRequest),
        run: async ({ currentRequest }, held) =>
          (await import('@/users/openAsRole')).openAsRole(modules.maintenance, 'request', { params: { id: currentRequest!.id } }, held),
      },
      {
        label: 'new_request_for_assistance',
        roles: [userTypes.MNT_OPERATOR],
        exceptAdmins: true,
        fits: ({ currentRequest }) => !currentRequest,
        run: async item => (await import('@/requests/requestModal')).open({ item }, modules.maintenance),
      },
    ],
    itemTab: () => import('./MntTab.vue'),
    settings: () => import('./settings/MntSettingsBox.vue'),
    requests,
    notices: () => import('./MaintenanceNotifService'),
  },
  screens: [
    ...requestScreens(requests, everyone),
    { name: 'planning', roles: planners, menu: { label: 'planning', icon: 'fa-calendar-check-o' }, keepsOnQuery: true, view: () => import('./planning/PlanningPage.vue') },
    {
      name: 'activity',
      path: 'planning/:id',
      roles: planners,
      title: { label: 'mnt_activity', icon: 'fa-calendar-check-o' },
      list: 'planning',
      keepsOnQuery: true,
      view: () => import('./activity/ActivityPage.vue'),
    },
    { name: 'statistics', roles: ['admin', 'supervisor', 'manager'], menu: { label: 'statistics', icon: 'fa-bar-chart' }, view: () => import('./statistics/StatisticsPage.vue') },
  ],
})

/**
 * The slashes on both sides restrict the replacement to a whole segment of the path. Only the path
 * changes: the name of each page is kept, so navigation by name still works.
 */
const maintenance: AppModule = {
  ...frame,
  // URLs contain the role's full name, page names its abbreviation.
  pages: pages.map(page => ({ ...page, path: page.path.replace('/maintAssistant/', '/maintenance-assistant/') })),
}

export default maintenance
