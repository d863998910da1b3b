import type { Role } from './records'
import { userTypes } from './constants'
import { getOwnGroupInfoValue } from './organisation/GroupService'
import { writeNumber } from './texts/numbers'

/** With no stored session, the start of the program leads to the login page. */
export const redirectToLoginPage = () => location.reload()

const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** Deep equality of plain data; a field without a value is as good as absent. */
export function isEquivalent(first: unknown, second: unknown): boolean {
  if (first === second || Object.is(first, second)) return true
  if (!isObject(first) || !isObject(second)) return false
  if (first instanceof Date && second instanceof Date) return isEquivalent(first.getTime(), second.getTime())
  if (first instanceof Date || second instanceof Date) return false
  if (Array.isArray(first) !== Array.isArray(second)) return false
  if (Array.isArray(first) && first.length !== second.length) return false
  return Object.keys({ ...first, ...second }).every(key => isEquivalent(first[key], second[key]))
}

const moduleIcons: Partial<Record<string, string>> = {
  MNT: 'fa-wrench',
  MFC: 'fa-industry',
  DCTX: 'fa-file',
  PRC: 'fa-code-fork',
  PRD: 'fa-line-chart',
  RCT: 'fa-bolt',
  TEL: 'fa-thermometer-half',
  WRH: 'fa-building',
}

export const getIconByModule = (code: string) => moduleIcons[code.toUpperCase()] ?? ''

/** A supplier with a maintenance service of its own reaches these pages through that module. */
export const hideCustomersPages = (code: string, page: string) =>
  code === 'MFC'
  && ['mnt-admin-requests', 'mnt-admin-statistics'].includes(page)
  && (getOwnGroupInfoValue()?.internalMaintenanceService ?? false)

/** A whole number; the percent sign is the caller's. */
export function getPercentage(total?: number | null, part?: number | null): string {
  const share = 100 * (part ?? 0) / (total ?? 0)
  return (Number.isFinite(share) ? share : 0).toFixed(0)
}

/** `1h 2m 3s`; a limit keeps the first so many parts. Hours and minutes keep the blank behind them. */
export function fromMsToString(duration: number, limit = 0): string {
  const seconds = Math.floor(duration / 1000)
  const parts: [number, string][] = [
    [Math.floor(seconds / 3600), 'h '],
    [Math.floor(seconds / 60) % 60, 'm '],
    [seconds % 60, 's'],
  ]
  const written = parts.filter(([count]) => count > 0).map(part => part.join(''))
  return written.slice(0, limit || undefined).join('') || '0s'
}

/** The number with at most so many decimals, and no zeros at their end. */
export const limitDecimal = (value: number, places = 2): string => writeNumber(value, places >= 0 ? places : 2)

interface Assistant {
  role: Pick<Role, 'code'>
  user: { firstName: string, surname: string }
}

const roleRanks: Partial<Record<string, number>> = {
  [userTypes.MNT_OPERATOR]: 1,
  [userTypes.MNT_MAINTENANCE_ASSISTANCE]: 2,
  [userTypes.MNT_SUPERVISOR]: 3,
  [userTypes.MNT_MANAGER]: 4,
  [userTypes.PRD_OPERATOR]: 4,
  [userTypes.PRD_SUPERVISOR]: 4,
  [userTypes.PRD_MANAGER]: 4,
}
const rankOf = ({ role }: Assistant) => roleRanks[role.code] ?? 0

const compareNames = (first: string, second: string) => first.toLowerCase().localeCompare(second.toLowerCase())

/** Puts assistants in the order of their roles, then of their names. */
export function orderByUserRole(first?: Assistant | null, second?: Assistant | null): number {
  if (!first || !second) return 0
  return rankOf(first) - rankOf(second)
    || compareNames(first.user.firstName, second.user.firstName)
    || compareNames(first.user.surname, second.user.surname)
}
