import type { AppModule } from '@/core/pages/pages'

/** Menu of a service supplier's administrators for their customers; its pages belong to other modules. */
export const customersMenu: AppModule = {
  pages: [],
  menu: {
    code: 'MFC',
    icon: 'fa-industry',
    entries: [
      { label: 'customers', icon: 'fa-industry', routes: [{ page: 'customers' }] },
      { label: 'requests', icon: 'fa-comments', routes: [{ page: 'mnt-admin-requests' }] },
      { label: 'statistics', icon: 'fa-bar-chart', routes: [{ page: 'mnt-admin-statistics' }] },
    ],
  },
}
