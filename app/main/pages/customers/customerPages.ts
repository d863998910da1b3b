import { getPage } from '@/core/SideMenuService'

const pages = [
  { name: 'customerUsers', label: 'users', action: 'users_management', icon: 'fa-user', count: 'usedUsersNumber' },
  { name: 'customerItems', label: 'items', action: 'items_management', icon: 'fa-archive', count: 'createdItemsNumber' },
] as const

/** Where the users and the items of a customer are managed. */
export const customerPages = () => pages.filter(({ name }) => getPage(name)?.view)
