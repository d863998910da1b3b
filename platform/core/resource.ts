import type { RoleCode } from '../../app/core/constants.ts'
import type { Api, Call } from './api.ts'
import { type Collection, type ListRules, pageOf, type Row } from './collection.ts'
import { refuseAsMissing } from './refusal.ts'
import { mayActAs, requireRight } from './rights.ts'

interface ResourceRules<R, View> extends ListRules<R> {
  /** Field values that all records of this route share: others aren't found here, and new ones get these values. */
  shared: (call: Call) => Partial<R>
  view: (row: R, call: Call) => View
  /** Reads and validates the record's fields in the request body. */
  read: (call: Call, row?: R) => Partial<R>
  /** Roles that may read, besides administrators; everybody when missing. */
  readers?: RoleCode[]
  /** Roles that may write, besides administrators. */
  writers?: RoleCode[]
  /** For records whose deletion deletes others too. */
  remove?: (row: R) => void
}

export const ofOwnGroup = ({ caller }: Call) => ({ groupId: caller.group.id })

/** Registers the CRUD routes of a record: list, get, create, update and delete. */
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
  api.post(path, call => {
    requireWriter(call)
    return view(rows.add({ ...read(call), ...shared(call) }), call)
  })
  api.put(`${path}/:id`, call => {
    requireWriter(call)
    const row = rowAt(call)
    return view(Object.assign(row, read(call, row)), call)
  })
  api.delete(`${path}/:id`, call => {
    requireWriter(call)
    remove(rowAt(call))
  })
}
