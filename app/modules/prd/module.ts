import { itemTypes, modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'
import { showTab } from '@/items/showTab'
import { requestScreens } from '@/requests/kinds'

/** Roles of this module and of production orders. */
export const roles = {
  admin: userTypes.ADMIN,
  manager: userTypes.PRD_MANAGER,
  supervisor: userTypes.PRD_SUPERVISOR,
  operator: userTypes.PRD_OPERATOR,
}

const workers = [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR, userTypes.PRD_OPERATOR]
const requests = () => import('./requests/requestKind')

const everyone = ['admin', 'manager', 'supervisor', 'operator'] as const
const planners = ['admin', 'manager'] as const

export default defineModule({
  code: 'PRD',
  route: modules.prd,
  prefix: 'prd',
  roles,
  offers: {
    itemActions: [{
      label: 'show_line',
      roles: workers,
      fits: ({ type }) => type === itemTypes.line,
      run: async ({ id }, held) => (await import('@/users/openAsRole')).openAsRole(modules.prd, 'line', { params: { id } }, held),
    }],
    skuActions: [{ label: 'show_lines', roles: workers, run: showTab('skuDetails', 'PRD') }],
    productionValues: () => import('./shared/PrdDefaultValuesView.vue'),
    skuBox: () => import('./sku/SkuLimitsBox.vue'),
    itemTab: () => import('./line/LineTab.vue'),
    skuTab: () => import('./line/SkuLinesTab.vue'),
    settings: () => import('./settings/PrdSettingsBox.vue'),
    requests,
    notices: () => import('./PrdNotifService'),
  },
  screens: [
    { name: 'lines', roles: everyone, menu: { label: 'lines', icon: 'fa-road' }, view: () => import('./line/LinesPage.vue') },
    {
      name: 'line',
      path: 'lines/:id',
      roles: everyone,
      title: { label: 'line', icon: 'fa-road' },
      list: 'lines',
      keepsOnQuery: true,
      view: () => import('./line/LinePage.vue'),
    },
    { name: 'archive', roles: everyone, menu: { label: 'productions_archive', icon: 'fa-archive' }, view: () => import('./archive/ArchivePage.vue') },
    {
      name: 'instance',
      path: 'archive/:id',
      roles: everyone,
      title: { label: 'productions_archive', icon: 'fa-archive' },
      list: 'archive',
      keepsOnQuery: true,
      view: () => import('./instance/InstancePage.vue'),
    },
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
    { name: 'statistics', roles: ['admin', 'manager', 'supervisor'], menu: { label: 'statistics', icon: 'fa-bar-chart' }, view: () => import('./statistics/StatisticsPage.vue') },
  ],
})
