import type { Api } from './api.ts'
import { type Collection, type ListRules, pageOf, type Row } from './collection.ts'
import type { Fields } from './fields.ts'
import { refuseAsMissing } from './refusal.ts'
import { requireRight } from './rights.ts'
import type { Caller } from './sessions.ts'

interface ResourceRules<R, View> extends ListRules<R> {
  view: (row: R) => View
  /** What a form says of the record; ends the request when the form has faults. */
  read: (body: Fields, row?: R) => Partial<R>
  mayWrite: (caller: Caller) => boolean
  /** Leaves other records out of the list. */
  only?: (row: R) => boolean
  /** For a record that takes others along when it goes. */
  remove?: (row: R) => void
}

/** The five requests of an ordinary record: list, get, add, change and delete, each within the caller's group. */
export function resource<R extends Row & { groupId: number }, View>(
  api: Api, path: string, rows: Collection<R>, rules: ResourceRules<R, View>,
) {
  const { view, read, mayWrite, only = () => true, remove = rows.remove, ...listRules } = rules
  const own = (caller: Caller, id: string) => {
    const row = rows.get(id)
    return row.groupId === caller.group.id ? row : refuseAsMissing()
  }

  api.get(path, ({ caller, query }) => pageOf(rows.where(row => row.groupId === caller.group.id && only(row)), query, listRules, view))
  api.get(`${path}/:id`, ({ caller, params }) => view(own(caller, params.id)))
  api.post(path, ({ caller, body }) => {
    requireRight(mayWrite(caller))
    return view(rows.add({ ...read(body), groupId: caller.group.id }))
  })
  api.put(`${path}/:id`, ({ caller, params, body }) => {
    requireRight(mayWrite(caller))
    const row = own(caller, params.id)
    return view(Object.assign(row, read(body, row)))
  })
  api.delete(`${path}/:id`, ({ caller, params }) => {
    requireRight(mayWrite(caller))
    remove(own(caller, params.id))
  })
}
