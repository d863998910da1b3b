import type { ErrorResponse } from '../records'
import { ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { draftOf } from './draft'
import { fieldName } from './fieldName'
import { isEquivalent } from './isEquivalent'
import { type Clash, type Join, takeIdentifiers, withOwnChanges } from './ownChanges'

/** Why something can't be saved. */
export interface Refusal extends ErrorResponse {
  /** Shows what others have written in place of one's own, or again one's own. */
  swap?: () => void
}

/** As the form names it; some have no name of their own. */
const nameOf = ({ fields, entry }: Clash) =>
  [fields.map(fieldName).findLast(Boolean), entry].filter(Boolean).join(': ') || t('other_informations')

/**
 * Puts a draft of a record on top of what others have changed in it meanwhile. Where both have changed the same, the user is
 * told before his own takes its place, and can look at theirs. `join` is for a record whose parts only make sense together.
 */
export function joinMeanwhile<Draft extends object>(record: Draft, join?: Join<Draft>) {
  const joinBoth: Join<Draft> = join ?? withOwnChanges
  /** What others had written where, when the user was last told. */
  let told = new Map<string, unknown[]>()

  /**
   * `sent` are copies of the draft that went out before, without an answer. Nobody knows whether they have arrived: what they
   * changed is changed again, and then what was changed after them.
   */
  return (draft: Draft, current: Draft, sent: readonly Draft[] = []): Draft => {
    const clashes = new Map<string, unknown[]>()
    const fields = new Set<keyof Draft>()
    const tell = (clash: Clash) => {
      const name = nameOf(clash)
      clashes.set(name, [...clashes.get(name) ?? [], clash.theirs])
      fields.add(clash.fields[0] as keyof Draft)
    }
    let [base, before] = [record, current]
    for (const copy of sent) {
      before = joinBoth(base, copy, before, tell)
      takeIdentifiers(copy, before)
      base = copy
    }
    const joined = joinBoth(base, draft, before, tell)
    if ([...clashes].every(([name, theirs]) => isEquivalent(told.get(name), theirs))) return joined
    told = clashes

    const other = draftOf(joinBoth(record, current, draft))
    const refusal: Refusal = {
      message: t('changed_meanwhile'),
      violationReport: Object.fromEntries([...clashes.keys()].map(name => [name, []])),
      swap: join ? undefined : () => fields.forEach(field => [draft[field], other[field]] = [other[field], draft[field]]),
    }
    throw new ServerError(409, refusal)
  }
}
