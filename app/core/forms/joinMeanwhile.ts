import type { ErrorResponse } from '../records'
import { ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { draftOf } from './draft'
import { fieldName } from './fieldName'
import { isEquivalent } from './isEquivalent'
import { type Conflict, copyNewIds, type Join, withOwnChanges } from './ownChanges'

/** Error of a failed save. */
export interface Refusal extends ErrorResponse {
  /** Toggles the conflicting fields between the user's own values and those of others. */
  swap?: () => void
}

/** Label of a conflicting field, as in the form; a general one if it has none. */
const nameOf = ({ fields, entry }: Conflict) =>
  [fields.map(fieldName).findLast(Boolean), entry].filter(Boolean).join(': ') || t('other_informations')

/**
 * Merges a draft with changes that others have saved since `record` was loaded (three-way merge). On a conflict, it throws once,
 * so that the user can look at the other values; saving again overwrites them. `join` replaces the merge by field, for records
 * whose parts depend on each other.
 */
export function joinMeanwhile<Draft extends object>(record: Draft, join?: Join<Draft>) {
  const merge: Join<Draft> = join ?? withOwnChanges
  /** The conflicts that the user was last informed of: values of others by field label. */
  let reportedConflicts = new Map<string, unknown[]>()

  /**
   * `sent` are earlier copies of the draft whose response was lost, so that they may or may not have been saved. Their changes
   * are applied again, followed by those made since.
   */
  return (draft: Draft, current: Draft, sent: readonly Draft[] = []): Draft => {
    const conflicts = new Map<string, unknown[]>()
    const fields = new Set<keyof Draft>()
    const tell = (conflict: Conflict) => {
      const name = nameOf(conflict)
      conflicts.set(name, [...(conflicts.get(name) ?? []), conflict.theirs])
      fields.add(conflict.fields[0] as keyof Draft)
    }
    let [base, before] = [record, current]
    for (const copy of sent) {
      before = merge(base, copy, before, tell)
      copyNewIds(copy, before)
      base = copy
    }
    const merged = merge(base, draft, before, tell)
    if ([...conflicts].every(([name, theirs]) => isEquivalent(reportedConflicts.get(name), theirs))) return merged
    reportedConflicts = conflicts

    const other = draftOf(merge(record, current, draft))
    const refusal: Refusal = {
      message: t('changed_meanwhile'),
      violationReport: Object.fromEntries([...conflicts.keys()].map(name => [name, []])),
      swap: join ? undefined : () => fields.forEach(field => ([draft[field], other[field]] = [other[field], draft[field]])),
    }
    throw new ServerError(409, refusal)
  }
}
