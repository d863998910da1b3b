/*
 * Declares the core pages of the program and derives their menu entries from the same table. Each
 * row joins a name and a path with a module, a view and, where needed, a shell and restrictions by
 * role. Except for the login page, views are functions that import their component when called, so
 * listing a page here doesn't load its code. Names have to stay unique, since menu routes and the
 * `list` fields refer to pages by name. The gallery is added in development only, before the table
 * is exported.
 */
import type { AppModule, Page, Title } from '@/core/pages/pages'
import { modules } from './core/constants'
import LoginPage from './login/LoginPage.vue'

/**
 * The module is set separately from the shell: the three customer pages belong to `mfc` but are
 * shown in the same shell as `home`.
 */
const { main, maintenanceForCustomers: mfc } = modules
/**
 * Shell of the pages outside `/super`. The two login pages and the PDF viewer name no shell at
 * all.
 */
const shell = 'main'
/**
 * Goes with the paths that begin with `/super`. A page that exists in both shells has two rows
 * with different names, such as `superBeacons` and `beacons`, so that each can have its own path
 * and roles while sharing the view.
 */
const staffShell = 'super'

// Part of the first load: nobody waits for the login page.
const login = () => Promise.resolve(LoginPage)
/**
 * A view used by several pages is declared once. Its import begins when the function is called,
 * and a module that has been loaded is not fetched again for the second page.
 */
const informations = () => import('@/shell/informations/InformationsPage.vue')
/**
 * Five pages share this view: three in the staff shell, the users of a customer, and `users`
 * itself. Their rows differ in name, path and roles but hand nothing else to the component, so a
 * change to it affects all five.
 */
const users = () => import('@/users/list/UsersPage.vue')
/**
 * Serves `/items` as well as `/customers/:customerId/items`; only the second path has a
 * `customerId`.
 */
const items = () => import('./items/list/ItemsPage.vue')
const beacons = () => import('./items/beacons/BeaconsPage.vue')
const hubs = () => import('./items/hubs/HubsPage.vue')
/**
 * Both detail pages take the hub from `:id`, but each names the list of its own shell,
 * `superSensorHubs` or `sensorHubs`. Renaming a list page means changing these strings too.
 */
const hubDetails = () => import('./items/hubs/HubPage.vue')
/**
 * In both paths `id` is the last segment. For a subcontact, `contactId` comes before it, so
 * `/contacts/7/subcontact/9` has the `id` 9 and the `contactId` 7.
 */
const contactDetails = () => import('@/contacts/details/ContactDetailsPage.vue')

/** A page may name the menu entry that leads to it. */
const pages: (Page & { menu?: Required<Title> })[] = [
  { name: 'login', path: '/login', module: main, view: login },
  { name: 'dalvorneLogin', path: '/dalvorne/login', module: main, view: login },
  { name: 'pdfViewer', path: '/pdf-viewer', module: main, view: () => import('./pdfViewer/PdfViewerPage.vue') },

  { name: 'superHome', path: '/super/home', shell: staffShell, module: main, title: { label: 'home' }, view: () => import('@/shell/home/SuperHomePage.vue') },
  { name: 'superAdminUsers', path: '/super/users/superAdmin', shell: staffShell, module: main, only: ['SUPER'], menu: { label: 'super_administrators', icon: 'fa-universal-access' }, view: users },
  { name: 'salesAgentUsers', path: '/super/users/salesAgents', shell: staffShell, module: main, only: ['SUPER'], menu: { label: 'sales_agents', icon: 'fa-user-secret' }, view: users },
  { name: 'superUsers', path: '/super/users', shell: staffShell, module: main, except: ['SALES'], title: { label: 'users', icon: 'fa-user' }, keepsOnQuery: true, view: users },
  { name: 'groups', path: '/super/groups', shell: staffShell, module: main, menu: { label: 'groups', icon: 'fa-users' }, view: () => import('@/groups/management/GroupsPage.vue') },
  { name: 'superBeacons', path: '/super/beacons', shell: staffShell, module: main, only: ['SUPER'], menu: { label: 'beacons', icon: 'fa-bluetooth' }, view: beacons },
  { name: 'superSensorHubs', path: '/super/sensorHubs', shell: staffShell, module: main, only: ['SUPER'], menu: { label: 'sensor_hubs', icon: 'fa-microchip' }, view: hubs },
  { name: 'superSensorHubDetails', path: '/super/sensorHubs/:id', shell: staffShell, module: main, only: ['SUPER'], title: { label: 'sensor_hub_details', icon: 'fa-microchip' }, list: 'superSensorHubs', view: hubDetails },
  { name: 'superInformations', path: '/super/informations', shell: staffShell, module: main, title: { label: 'informations', icon: 'fa-info-circle' }, view: informations },

  { name: 'home', path: '/home', shell, module: main, title: { label: 'home' }, view: () => import('@/shell/home/HomePage.vue') },
  { name: 'customers', path: '/customers', shell, module: mfc, only: ['ADMIN-SERVICE-SUPPLIER'], view: () => import('@/groups/customers/CustomersPage.vue') },
  { name: 'customerUsers', path: '/customers/:customerId/users', shell, module: mfc, only: ['ADMIN'], title: { label: 'customer_users', icon: 'fa-user' }, list: 'users', view: users },
  { name: 'customerItems', path: '/customers/:customerId/items', shell, module: mfc, only: ['ADMIN'], title: { label: 'customer_items', icon: 'fa-archive' }, list: 'items', view: items },
  { name: 'users', path: '/users', shell, module: main, only: ['ADMIN'], menu: { label: 'users', icon: 'fa-user' }, view: users },
  { name: 'usersCost', path: '/users-cost', shell, module: main, only: ['ADMIN'], menu: { label: 'users_cost', icon: 'fa-dollar' }, view: () => import('@/users/cost/UsersCostPage.vue') },
  { name: 'items', path: '/items', shell, module: main, menu: { label: 'items', icon: 'fa-archive' }, view: items },
  { name: 'itemDetails', path: '/items/:id', shell, module: main, title: { label: 'item_details', icon: 'fa-archive' }, list: 'items', keepsOnQuery: true, view: () => import('./items/details/ItemPage.vue') },
  { name: 'contacts', path: '/contacts', shell, module: main, only: ['ADMIN', 'WRH.WRH_MANAGER'], menu: { label: 'contacts', icon: 'fa-address-book' }, view: () => import('@/contacts/ContactsPage.vue') },
  { name: 'contactDetails', path: '/contacts/:id', shell, module: main, only: ['ADMIN', 'WRH.WRH_MANAGER'], title: { label: 'contact_details', icon: 'fa-address-book' }, list: 'contacts', keepsOnQuery: true, view: contactDetails },
  { name: 'subContactDetails', path: '/contacts/:contactId/subcontact/:id', shell, module: main, only: ['ADMIN', 'WRH.WRH_MANAGER'], title: { label: 'subcontact_details', icon: 'fa-address-book' }, list: 'contacts', keepsOnQuery: true, view: contactDetails },
  { name: 'sku', path: '/sku', shell, module: main, menu: { label: 'sku', icon: 'fa-barcode' }, view: () => import('./items/sku/list/SkusPage.vue') },
  { name: 'skuDetails', path: '/sku/:id', shell, module: main, title: { label: 'sku_details', icon: 'fa-archive' }, list: 'sku', keepsOnQuery: true, view: () => import('./items/sku/details/SkuPage.vue') },
  { name: 'beacons', path: '/beacons', shell, module: main, only: ['ADMIN'], menu: { label: 'beacons', icon: 'fa-bluetooth' }, view: beacons },
  { name: 'sensorHubs', path: '/sensorHubs', shell, module: main, only: ['ADMIN'], menu: { label: 'sensor_hubs', icon: 'fa-microchip' }, view: hubs },
  { name: 'sensorHubDetails', path: '/sensorHubs/:id', shell, module: main, only: ['ADMIN'], title: { label: 'sensor_hub_details', icon: 'fa-microchip' }, list: 'sensorHubs', view: hubDetails },
  { name: 'settings', path: '/settings', shell, module: main, only: ['ADMIN'], title: { label: 'settings', icon: 'fa-gear' }, view: () => import('@/groups/settings/SettingsPage.vue') },
  { name: 'informations', path: '/informations', shell, module: main, title: { label: 'informations', icon: 'fa-info-circle' }, view: informations },
]

// For whoever works on the program: all widgets in all their states.
if (import.meta.env.DEV) pages.push({ name: 'gallery', path: '/gallery', shell, module: main, keepsOnQuery: true, title: { label: 'vorkanta' }, view: () => import('./gallery/GalleryPage.vue') })

/**
 * The entries are computed once, when this module is first run, so a page pushed after this point
 * would be in `pages` but not in the menu. Pages without `menu` yield an empty array, which
 * `flatMap` drops; a `title` alone makes no entry. The row `sku` becomes an entry with its label,
 * its icon and `routes: [{ page: 'sku' }]`. Entries keep the order of the table, so moving a row
 * also moves its entry in this list.
 */
export const corePages: AppModule = {
  pages,
  menu: { entries: pages.flatMap(({ name, menu }) => menu ? [{ ...menu, routes: [{ page: name }] }] : []) },
}
