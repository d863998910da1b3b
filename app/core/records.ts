import type { RoleCode } from './constants'
import type { CategoryId, GroupId, GroupVrkId, RoleId } from './ids'
import { normaliser } from './server/normalise'
import { isRecord } from './storage'

/** `id` is the code of the language, `icon` the country whose flag stands for it. */
export interface Language {
  id: string
  description: string
  icon: string
}

/** A word that people choose or add, such as a tag or a category. */
export const normaliseWord = normaliser<{ description: string }>({ description: '' })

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

export const normaliseSession = normaliser<LoginSession>({ accessToken: '', roles: [], group: {} })

/** Response body of a failed request. */
export interface ErrorResponse {
  code?: number
  /** May hold simple markup. */
  message?: string
  /** Messages by form field; those under `generalMsg` concern the whole form. */
  violationReport?: Record<string, string[]>
}

/** Reads the body of a failed request. What is empty in it counts as missing, so that nothing empty is shown. */
export function refusalOf({ code, message, violationReport, ...rest }: Record<string, unknown>): ErrorResponse {
  const isText = (value: unknown) => typeof value === 'string' && value.trim() !== ''
  const report = Object.entries(isRecord(violationReport) ? violationReport : {}).map(([field, messages]) => [
    field,
    [messages].flat().filter(isText),
  ])
  return {
    ...rest,
    ...(typeof code === 'number' && { code }),
    ...(isText(message) && { message: message as string }),
    ...(report.length && { violationReport: Object.fromEntries(report) as Record<string, string[]> }),
  }
}

/** Pages count from 1. */
export interface PageResult<Row> {
  results: Row[]
  paginationInfo: { numResults: number; numPages: number; firstResult: number; lastResult: number }
}

/** A list without pagination, so `paginationInfo` may be missing. */
export type WholeList<Row> = Pick<PageResult<Row>, 'results'> & Partial<PageResult<Row>>
