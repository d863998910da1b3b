import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'

const everyone = ['admin', 'manager', 'reader'] as const

export default defineModule({
  code: 'TEL',
  icon: 'fa-thermometer-half',
  route: modules.tel,
  prefix: 'tel',
  roles: { admin: userTypes.ADMIN, manager: userTypes.TEL_MANAGER, reader: userTypes.TEL_READER },
  offers: {
    settings: () => import('./settings/BrokerBox.vue'),
    itemTab: () => import('./items/TelTab.vue'),
    productionTab: () => import('./items/ProductionTab.vue'),
    itemActions: [{
      label: 'show_telemetry',
      roles: [userTypes.TEL_MANAGER, userTypes.TEL_READER],
      fits: ({ telemetrized = false }) => telemetrized,
      run: async ({ id }, held) => (await import('@/users/openAsRole')).openAsRole(modules.tel, 'item', { params: { id } }, held),
    }],
  },
  screens: [
    { name: 'items', roles: everyone, menu: { label: 'items', icon: 'fa-archive' }, view: () => import('./items/ItemsPage.vue') },
    {
      name: 'item',
      path: 'items/:id',
      roles: everyone,
      title: { label: 'item_details', icon: 'fa-archive' },
      list: 'items',
      keepsOnQuery: true,
      view: () => import('./item/ItemPage.vue'),
    },
    { name: 'maps', roles: everyone, menu: { label: 'maps', icon: 'fa-map' }, view: () => import('./maps/MapsPage.vue') },
    { name: 'map', path: 'maps/:id', roles: everyone, title: { label: 'map', icon: 'fa-map' }, list: 'maps', view: () => import('./maps/MapPage.vue') },
  ],
})
