import type { GroupVrkId } from '@/core/ids'

const pages = [
  { name: 'customerUsers', label: 'users', action: 'users_management', icon: 'fa-user', count: 'usedUsersNumber' },
  { name: 'customerItems', label: 'items', action: 'items_management', icon: 'fa-archive', count: 'createdItemsNumber' },
] as const

/** Pages with a customer's records; without an id, those of the user's own group. */
export const customerPages = (customerId?: GroupVrkId) =>
  pages.map(page => ({
    ...page,
    to: customerId ? { name: page.name, params: { customerId } } : { name: page.label },
  }))
