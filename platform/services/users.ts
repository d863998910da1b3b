import { fullName } from '../../app/core/organisation/fullName.ts'
import { type ListRules, pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { itemTree } from '../items/itemTree.ts'
import type { UserRecord } from '../records.ts'
import { refuse } from '../core/refusal.ts'
import { groupAsked, isSuperAdmin, mayWrite, requireRight, userAsked } from '../core/rights.ts'
import { moduleOf, roleOf } from '../organisation/roles.ts'
import type { Service } from '../server.ts'
import { categoryView, viewsOf } from '../organisation/views.ts'
import { userSaving } from './userSaving.ts'

export const userRules: ListRules<UserRecord> = {
  search: ({ firstName, surname, email }) => [`${firstName} ${surname}`, `${surname} ${firstName}`, email],
  sort: fullName,
  filters: {
    roleId: user => user.roles.map(code => roleOf(code).id),
    roleCode: user => user.roles,
    categoryId: user => [...user.categoryIds, ...user.roles.map(code => roleOf(code).userCategory?.id)],
    activeAccount: user => !user.accountDeactivated,
    unlockedAccount: user => !user.accountLocked,
  },
}

export const users: Service = ({ at, records }) => {
  const { get, post, put } = at('vorkanta-core')
  const { users, groups, categories, items } = records
  const views = viewsOf(records)
  const saving = userSaving(records)

  get('users', ({ caller, query }) => {
    const group = groupAsked(records, caller, query.text('groupId'))
    // Users of the supplier can be assigned to a customer's items too.
    const wanted = query.flag('supplierUsers') ? [group.id, group.supplierId] : [group.id]
    return pageOf(users.where(user => wanted.includes(user.groupId)).filter(worksOn(query)), query, userRules, views.user)
  })

  /** Filters users by their roles on items: `itemId`, and optionally a role. */
  function worksOn(query: Fields) {
    const wanted = query.texts('itemId').map(items.get)
    const codes = query.texts('roleCode')
    const tree = itemTree(items)
    return ({ id, accountDeactivated }: UserRecord) =>
      !wanted.length || (!accountDeactivated && wanted.flatMap(tree.rolesOf(id)).some(role => !codes.length || codes.includes(role)))
  }

  get('users/ownProfile', ({ caller }) => views.user(caller.user))
  put('users/ownProfile', ({ caller, body }) => views.user(saving.own(caller.user, body)))

  get('users/:id', ({ caller, params }) => views.user(userAsked(records, caller, params.id)))

  post('users', ({ caller, body }) => {
    const group = groupAsked(records, caller, body.record('group').text('id'))
    requireRight(mayWrite(caller, group))
    return views.user(saving.save(body, group))
  })

  put('users/:id', ({ caller, params, body }) => {
    const user = userAsked(records, caller, params.id, mayWrite)
    return views.user(saving.save(body, groups.get(user.groupId), user))
  })

  for (const [action, accountDeactivated] of [
    ['activateAccount', false],
    ['deactivateAccount', true],
  ] as const) {
    put(`users/:id/${action}`, ({ caller, params }) => {
      const user = userAsked(records, caller, params.id, mayWrite)
      if (user === caller.user) {
        refuse(400, 52, { en: 'You can’t deactivate your own account.', it: 'Non puoi disabilitare il tuo account.' })
      }
      Object.assign(user, { accountDeactivated })
    })
  }

  put('users/:id/price', ({ caller, params, body }) => {
    const user = userAsked(records, caller, params.id, mayWrite)
    requireRight(user.groupId === caller.group.id)
    return views.user(Object.assign(user, { hourlyPrice: body.number('hourlyPrice') }))
  })

  get('userCategories', ({ caller, query }) => {
    const known = categories.where(tag => tag.groupId === caller.group.id || isSuperAdmin(caller))
    return pageOf(
      known,
      query,
      {
        search: tag => [tag.description],
        sort: tag => tag.description,
        filters: {
          moduleCode: tag => users.where(user => user.categoryIds.includes(tag.id)).flatMap(user => user.roles.map(moduleOf)),
        },
      },
      categoryView,
    )
  })
}
