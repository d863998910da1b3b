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
  /** Null for a new tag that isn't stored yet. */
  id: CategoryId | null
  description: string
  /** False for a tag that can't be removed from a user. */
  editable?: boolean
}

export interface Role {
  id: RoleId
  code: RoleCode
  /** On a user's roles: false while the assignment is locked. */
  editable?: boolean
  /** Tag that a user gets together with the role. */
  userCategory?: UserCategory | null
}

/** Response of the auth server to a login and to a token refresh; kept in local storage. */
export interface LoginSession {
  accessToken: string
  tokenExpirationTimestamp: number
  roles: Role[]
  group: { id: GroupId; vrkId?: GroupVrkId; name?: string }
}

export const normaliseSession = normaliser<LoginSession>({ roles: [] })

/** Response body of a failed request. */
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
  paginationInfo: { numResults: number; numPages: number; firstResult: number; lastResult: number }
}

/** A list without pagination, so `paginationInfo` may be missing. */
export type WholeList<Row> = Pick<PageResult<Row>, 'results'> & Partial<PageResult<Row>>
