import { isPlain } from './draft'

/*
 * The lists of the platform, by the names of their fields.
 *
 * Entries of a list that isn't here are recognised by their ids. Without ids the whole list is one value, as it is if two entries
 * have the same `by`: two people who change it are told. Whoever adds a list without ids that people edit adds a line.
 */

/** What tells an entry apart: an id, a code or a text. */
export type Key = string | number

export interface ListKind {
  /** The field that tells the entries apart, instead of their id. To choose another one makes another entry. */
  by?: string
  /** That field is a text that can be typed over: the entry stays the one that was read. */
  isTyped?: true
  /**
   * The records are edited elsewhere; here they are only put in and taken out. To take one out never asks, their order means
   * nothing, and they keep their ids.
   */
  isChosen?: true
  /** A flag that one entry has. */
  flag?: string
}

const chosen = { isChosen: true } as const

export const listKinds: Partial<Record<string, ListKind>> = {
  activityScheduleRoles: { by: 'code', ...chosen },
  assistances: { by: 'user.id', ...chosen },
  categories: { by: 'description', ...chosen },
  emails: { by: 'address', isTyped: true, flag: 'preferred' },
  instantiationRoles: { by: 'code', ...chosen },
  ipcList: { by: 'number' },
  items: chosen,
  limits: { by: 'property.id' },
  lineAssociations: { by: 'line.id' },
  maintenanceAssistances: { by: 'user.id', ...chosen },
  operators: { by: 'user.id', ...chosen },
  phoneNumbers: { by: 'number', isTyped: true, flag: 'preferred' },
  productAttributeList: { by: 'name', isTyped: true },
  replacements: { by: 'component.description' },
  roles: { by: 'role.id', ...chosen },
  rows: { by: 'product.id' },
  skus: chosen,
  tags: { by: 'description', ...chosen },
  thresholds: { by: 'description', isTyped: true },
  userAssociations: { by: 'user.id' },
  users: chosen,
  versions: { flag: 'defaultVersion' },
  vrkRoles: { by: 'code', ...chosen },
}

/** The index of an entry in its list. It changes with those of others, so it isn't compared. */
export const position = 'sequenceOrderNumber'

/** A measured value stands in an object of its own. */
export const isMeasured = (entry: unknown) => !isPlain(entry) || Object.keys(entry).every(name => name === 'value')
export const measuredIn = (entry: unknown) => (isPlain(entry) ? entry.value : entry)

/** Title of an entry, or of the record that it is about, for messages to the user. */
export function titleOf(entry: unknown): string {
  if (!isPlain(entry)) return ''
  const { name, description, versionName, address, number, entry: question, code, firstName, surname } = entry
  const isText = (value: unknown): value is Key => typeof value === 'number' || (typeof value === 'string' && value !== '')
  const own =
    [name, description, versionName, address, number, question, code].find(isText) ?? [firstName, surname].filter(isText).join(' ')
  return own ? String(own) : (Object.values(entry).map(titleOf).find(Boolean) ?? '')
}
