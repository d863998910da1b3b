import type { RoleCode } from '../../app/core/constants.ts'
import type { Api, Call } from './api.ts'
import { type Collection, type ListRules, pageOf, type Row } from './collection.ts'
import { refuseAsMissing } from './refusal.ts'
import { mayActAs, requireRight } from './rights.ts'

interface ResourceRules<R, View> extends ListRules<R> {
  /** What the records at this address have in common: no others are found here, and new ones get it. */
  shared: (call: Call) => Partial<R>
  view: (row: R, call: Call) => View
  /** What a form says of the record; ends the request when the form has faults. */
  read: (call: Call, row?: R) => Partial<R>
  /** Who may read, beside administrators; everybody when missing. */
  readers?: RoleCode[]
  /** Who may write, beside administrators. */
  writers?: RoleCode[]
  /** For a record that takes others along when it goes. */
  remove?: (row: R) => void
}

export const ofOwnGroup = ({ caller }: Call) => ({ groupId: caller.group.id })

/** The five requests of an ordinary record: list, get, add, change and delete. */
export function resource<R extends Row, View>(api: Api, path: string, rows: Collection<R>, rules: ResourceRules<R, View>) {
  const { shared, view, read, readers, writers = [], remove = rows.remove, ...listRules } = rules

  function rowsFor(call: Call) {
    requireRight(!readers || mayActAs(call.caller, ...readers))
    const wanted = Object.entries(shared(call)) as [keyof R, unknown][]
    return rows.where(row => wanted.every(([field, value]) => row[field] === value))
  }
  const rowAt = (call: Call) => rowsFor(call).find(row => String(row.id) === call.params.id) ?? refuseAsMissing()
  const requireWriter = ({ caller }: Call) => requireRight(mayActAs(caller, ...writers))

  api.get(path, call => pageOf(rowsFor(call), call.query, listRules, row => view(row, call)))
  api.get(`${path}/:id`, call => view(rowAt(call), call))
  api.post(path, (call) => {
    requireWriter(call)
    return view(rows.add({ ...read(call), ...shared(call) }), call)
  })
  api.put(`${path}/:id`, (call) => {
    requireWriter(call)
    const row = rowAt(call)
    return view(Object.assign(row, read(call, row)), call)
  })
  api.delete(`${path}/:id`, (call) => {
    requireWriter(call)
    remove(rowAt(call))
  })
}
