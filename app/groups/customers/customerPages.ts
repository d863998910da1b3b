import type { GroupVrkId } from '@/core/ids'

const pages = [
  { name: 'customerUsers', label: 'users', action: 'users_management', icon: 'fa-user', count: 'usedUsersNumber' },
  { name: 'customerItems', label: 'items', action: 'items_management', icon: 'fa-archive', count: 'createdItemsNumber' },
] as const

/** What a customer has, and where it is managed. Without an id it is the own group's. */
export const customerPages = (customerId?: GroupVrkId) =>
  pages.map(page => ({
    ...page,
    to: customerId ? { name: page.name, params: { customerId } } : { name: page.label },
  }))
