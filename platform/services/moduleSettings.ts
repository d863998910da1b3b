/*
 * Lets a group choose the roles for instantiation in two services and maintain its own stage
 * categories. The role routes are the same for both services and differ only in the field of the
 * group that they read and write. Categories are sent as a complete list, and those still in use
 * survive being left out. Any caller may read the settings of the own group, but changing them
 * requires an administrator.
 */
import { pageOf } from '../core/collection.ts'
import { requireFilled } from '../core/forms.ts'
import { categoryView } from '../production/productionViews.ts'
import type { GroupRecord, StageCategoryRecord } from '../records.ts'
import { isAdmin, requireRight } from '../core/rights.ts'
import { isRoleCode, roleOf } from '../organisation/roles.ts'
import type { Service } from '../server.ts'

/** Settings of the modules that each group makes for itself. */
export const moduleSettings: Service = ({ at, records: { productions, stageCategories, subTemplates, templates } }) => {
  for (const [service, field] of [
    ['production', 'productionRoles'],
    ['planned-maintenance', 'schedulingRoles'],
  ] as const) {
    const { get, post } = at(`vorkanta-${service}`)
    const answer = (group: GroupRecord) => ({ results: group[field].map(roleOf) })
    get('instantiationRoles', ({ caller }) => answer(caller.group))
    post('instantiationRoles', ({ caller, body }) => {
      requireRight(isAdmin(caller))
      // Replaces the whole list. Codes that `isRoleCode` does not accept are dropped silently, and
      // an empty body leaves no roles.
      caller.group[field] = body
        .rows()
        .map(role => role.text('code'))
        .filter(isRoleCode)
      return answer(caller.group)
    })
  }

  const { get, put } = at('vorkanta-production-templating')
  const ownCategories = (group: GroupRecord) => stageCategories.where(category => category.groupId === group.id)
  // One stage in any template, sub-template or production is enough to keep a category from being
  // removed.
  const isUsed = ({ id }: StageCategoryRecord) =>
    [...templates, ...subTemplates, ...productions].some(({ stages }) => stages.some(({ categoryId }) => categoryId === id))
  const view = (category: StageCategoryRecord) => ({ ...categoryView(category), deletable: !isUsed(category) })

  get('stageCategories', ({ caller, query }) =>
    pageOf(
      ownCategories(caller.group),
      query,
      {
        search: category => [category.description],
      },
      view,
    ),
  )

  put('stageCategories', ({ caller, body }) => {
    requireRight(isAdmin(caller))
    const sent = body.records('stageCategories')
    // All rows are checked before the first removal, so an incomplete one leaves the list
    // unchanged.
    sent.forEach(category => requireFilled(category, { description: 'description', color: 'color' }))
    const kept = new Set(sent.map(category => category.text('id')))
    // Removes what the form left out, except categories in use, which stay and appear again in the
    // answer.
    ownCategories(caller.group)
      .filter(category => !isUsed(category) && !kept.has(String(category.id)))
      .forEach(stageCategories.remove)
    for (const category of sent) {
      const changes = { description: category.text('description').trim(), color: category.text('color') }
      // Ids are compared as text, as the form sends them. Only the group's own categories are
      // searched, so an unknown id, or one of another group, adds a new category instead of
      // changing a foreign one.
      const known = ownCategories(caller.group).find(entry => String(entry.id) === category.text('id'))
      if (known) Object.assign(known, changes)
      else stageCategories.add({ ...changes, groupId: caller.group.id })
    }
    return { stageCategories: ownCategories(caller.group).map(view) }
  })
}
