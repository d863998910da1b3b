import type { RoleCode } from './constants'
import type { CategoryId, GroupId, GroupVrkId, RoleId } from './ids'
import { normaliser } from './server/normalise'

/** `id` is the code of the language, `icon` the country whose flag stands for it. */
export interface Language {
  id: string
  description: string
  icon: string
}

/** A tag that groups users, so that they can be picked together. */
export interface UserCategory {
  /** Null for a tag that was typed and not stored yet. */
  id: CategoryId | null
  description: string
  /** False for a tag that can't be taken off a user. */
  editable?: boolean
}

export interface Role {
  id: RoleId
  code: RoleCode
  /** On a user's roles: false while the assignment is locked. */
  editable?: boolean
  /** Comes to the user together with the role. */
  userCategory?: UserCategory | null
}

/** What the auth server answers to a login and to a refresh; stored as it comes. */
export interface LoginSession {
  accessToken: string
  tokenExpirationTimestamp: number
  roles: Role[]
  group: { id: GroupId, vrkId?: GroupVrkId, name?: string }
}

export const normaliseSession = normaliser<LoginSession>({ roles: [] })

/** What the server says of a request that it refused. */
export interface ErrorResponse {
  code?: number
  /** May hold simple markup. */
  message?: string
  /** Messages by form field; those under `generalMsg` concern the whole form. */
  violationReport?: Record<string, string[]>
}

/** Pages count from 1. */
export interface PageResult<Row> {
  results: Row[]
  paginationInfo: { numResults: number, numPages: number, firstResult: number, lastResult: number }
}

/** A list that comes whole, and so needn't tell of pages. */
export type WholeList<Row> = Pick<PageResult<Row>, 'results'> & Partial<PageResult<Row>>
