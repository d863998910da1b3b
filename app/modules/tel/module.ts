import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'

const everyone = ['admin', 'manager', 'reader'] as const

export default defineModule({
  code: 'TEL',
  route: modules.tel,
  prefix: 'tel',
  roles: { admin: userTypes.ADMIN, manager: userTypes.TEL_MANAGER, reader: userTypes.TEL_READER },
  offers: {
    settings: () => import('./settings/BrokerBox.vue'),
  },
  screens: [
    { name: 'items', roles: everyone, menu: { label: 'items', icon: 'fa-archive' } },
    {
      name: 'item',
      path: 'items/:id',
      roles: everyone,
      title: { label: 'item_details', icon: 'fa-archive' },
      list: 'items',
      keepsOnQuery: true,
    },
    { name: 'maps', roles: everyone, menu: { label: 'maps', icon: 'fa-map' } },
    { name: 'map', path: 'maps/:id', roles: everyone, title: { label: 'map', icon: 'fa-map' }, list: 'maps' },
  ],
})
