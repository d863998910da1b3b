import { userTypes } from '../constants'
import { tIfKnown } from './translationsService'

/** The label of a role code; the short form leaves out the module. */
export function usertype(code: unknown, isShort = false): string {
  if (typeof code !== 'string') return ''
  const key = code.slice(code.lastIndexOf('.') + 1)
  return tIfKnown(isShort && code.includes('.') ? `${key}_SM` : key)
}

const roleCodes: readonly string[] = Object.values(userTypes)

/** Label of a user tag: tags that belong to a role are named by its code, which is translated; others are user input. */
export const tagLabel = (description: string) => roleCodes.includes(description) ? usertype(description) : description
