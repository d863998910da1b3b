import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'

const everyone = ['admin', 'manager'] as const

export default defineModule({
  code: 'WRH',
  icon: 'fa-building',
  route: modules.wrh,
  prefix: 'wrh',
  roles: { admin: userTypes.ADMIN, manager: userTypes.WRH_MANAGER },
  offers: {
    settings: () => import('./settings/WrhSettingsBox.vue'),
    warehouseFields: () => import('./WarehouseFields.vue'),
    itemTab: () => import('./warehouses/WarehouseTab.vue'),
  },
  screens: [
    { name: 'warehouses', roles: everyone, menu: { label: 'warehouses', icon: 'fa-building' }, keepsOnQuery: true, view: () => import('./warehouses/WarehousesPage.vue') },
    { name: 'products', roles: everyone, menu: { label: 'products', icon: 'fa-cubes' }, view: () => import('./products/ProductsPage.vue') },
    { name: 'product', path: 'products/:id', roles: everyone, title: { label: 'product', icon: 'fa-cube' }, list: 'products', view: () => import('./products/ProductPage.vue') },
    { name: 'movements', roles: everyone, menu: { label: 'movements', icon: 'fa-exchange' }, view: () => import('./movements/MovementsPage.vue') },
  ],
})
