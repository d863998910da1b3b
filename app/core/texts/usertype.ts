import { userTypes } from '../constants'
import { tIfKnown } from './translationsService'

/** The label of a role code; the short form leaves out the module. */
export function usertype(code: unknown, isShort = false): string {
  if (typeof code !== 'string') return ''
  const key = code.slice(code.lastIndexOf('.') + 1)
  return tIfKnown(isShort && code.includes('.') ? `${key}_SM` : key)
}

const roleCodes: readonly string[] = Object.values(userTypes)

/** People name their tags as they like; only those that come with a role are called by its code. */
export const tagLabel = (description: string) => roleCodes.includes(description) ? usertype(description) : description
