import type { ErrorResponse } from '../records'
import type { Conflict } from './merge'
import { t } from '../texts/translationsService'
import { fieldName } from './fieldName'

/** Error of a failed save. */
export interface Refusal extends ErrorResponse {
  /** The response was lost. Only the open form knows what it has sent, and sends nothing twice. */
  mayBeSaved?: boolean
  /** Toggles the conflicting fields between the user's own values and those of others. */
  swap?: () => void
}

/** Label of a conflicting field, as in the form; a general one if it has none. */
const labelOf = ({ fields, entry }: Conflict) =>
  [fields.map(fieldName).findLast(Boolean), entry].filter(Boolean).join(': ') || t('other_informations')

/** Tells the user what others have changed too. */
export const clashRefusal = (conflicts: readonly Conflict[], swap: () => void): Refusal => ({
  message: t('changed_meanwhile'),
  violationReport: Object.fromEntries(conflicts.map(conflict => [labelOf(conflict), []])),
  swap,
})
