/*
 * Serves the routes to list, read, create, change, hide, show and delete one kind of template,
 * with view and save supplied by the rules. Each route with an id gets its template from
 * templateAt, which refuses what the caller may not see; those that change something go through
 * changeable, which also checks the right to do so. Only after that do save, remove or a new
 * status touch the record.
 */
import type { Api, Call } from '../core/api.ts'
import { type Collection, type ListRules, pageOf } from '../core/collection.ts'
import { itemTree } from '../items/itemTree.ts'
import type { Records, TemplateRecord } from '../records.ts'
import { refuse, refuseAsMissing } from '../core/refusal.ts'
import { ownRecord } from '../core/rights.ts'
import { requireChangeable, templatesSeenBy, templateStatusOf } from './templateRights.ts'

type Template = Pick<TemplateRecord, 'id' | 'groupId' | 'itemId' | 'name' | 'description' | 'readOnly' | 'visibilityStatus'>

interface TemplateRules<R, View> {
  view: (template: R) => View
  /** Saves the template in the request body; creates a new one when none is given. */
  save: (call: Call, isDraft: boolean, template?: R) => View
  /** For templates whose deletion deletes other records too. */
  remove?: (template: R) => void
  filters?: ListRules<R>['filters']
}

/** Registers the CRUD routes that production templates and order templates share. Returns the functions that look up a template with its access checks. */
export function templateResource<R extends Template, View>(
  api: Api,
  path: string,
  rows: Collection<R>,
  { items }: Pick<Records, 'items'>,
  rules: TemplateRules<R, View>,
) {
  const { view, save, remove = rows.remove, filters } = rules

  function templateAt(call: Call, id = call.params.id!) {
    const template = ownRecord(call.caller, rows, id)
    // A template out of the caller's sight is refused as missing, so the answer doesn't reveal
    // that it exists.
    return templatesSeenBy({ items }, call)(template) ? template : refuseAsMissing()
  }
  function changeable(call: Call, id?: string) {
    const template = templateAt(call, id)
    requireChangeable(call, template)
    return template
  }

  api.get(path, call => {
    const { query } = call
    const { above } = itemTree(items)
    const isSeen = templatesSeenBy({ items }, call)
    // Ids are kept as text, as they come from the query. With the inherited flag, the items above
    // each given item count too, so templates set up higher in the tree are listed as well.
    // Without an itemId the set stays empty, which means no limit by place.
    const places = new Set(
      query.texts('itemId').flatMap(id => [id, ...(query.flag('inherited') ? above(items.get(id)).map(item => String(item.id)) : [])]),
    )
    return pageOf(
      rows.where(template => isSeen(template) && (!places.size || places.has(String(template.itemId)))),
      query,
      {
        search: template => [template.name, template.description, items.get(template.itemId).name],
        filters: { status: templateStatusOf, ...filters },
        sort: template => template.name,
      },
      view,
    )
  })
  api.get(`${path}/:id`, call => view(templateAt(call)))

  api.post(path, call => save(call, false))
  api.post(`${path}/draft`, call => save(call, true))
  api.put(`${path}/:id`, call => save(call, false, changeable(call)))
  api.put(`${path}/:id/draft`, call => {
    const template = changeable(call)
    // Productions can be started from a final template, so it can't become a draft again.
    if (template.visibilityStatus !== 'DRAFT')
      refuse(400, 111, { en: 'This template is no longer a draft.', it: 'Questo template non è più una bozza.' })
    return save(call, true, template)
  })
  for (const [step, from, to] of [
    ['hide', 'INSTANTIABLE', 'HIDDEN'],
    ['makeVisible', 'HIDDEN', 'INSTANTIABLE'],
  ] as const) {
    api.put(`${path}/:id/${step}`, call => {
      const template = changeable(call)
      // A template in any other status, such as a draft, stays as it is and is still answered with
      // its view, so repeating a request does no harm.
      if (template.visibilityStatus === from) template.visibilityStatus = to
      return view(template)
    })
  }
  api.delete(`${path}/:id`, call => remove(changeable(call)))

  return { templateAt, changeable }
}
