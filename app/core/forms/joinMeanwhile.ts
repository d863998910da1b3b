import type { ErrorResponse } from '../records'
import { ServerError } from '../server/server'
import { t } from '../texts/translationsService'
import { draftOf } from './draft'
import { fieldName } from './fieldName'
import { isEquivalent } from './isEquivalent'
import { type Clash, holds, type Join, withOwnChanges } from './ownChanges'

/** Why something can't be saved. */
export interface Refusal extends ErrorResponse {
  /** Shows what others have written in place of one's own, or again one's own. */
  swap?: () => void
}

/** As the form names it; nothing for what only the program knows. */
const nameOf = ({ fields, entry }: Clash) => [fields.map(fieldName).findLast(Boolean), entry].filter(Boolean).join(': ')

/**
 * Puts a draft of a record on top of what others have changed in it meanwhile. Where both have changed the same, the user is
 * told before his own takes its place, and can look at theirs. `join` is for a record whose parts only make sense together.
 */
export function joinMeanwhile<Draft extends object>(record: Draft, join?: Join<Draft>) {
  const joinBoth: Join<Draft> = join ?? withOwnChanges
  /** What others had written where, when the user was last told. */
  let told = new Map<string, unknown[]>()

  /** `sent` went out before, without an answer: if it has arrived, it is nobody else's. */
  return (draft: Draft, current: Draft, sent?: Draft): Draft => {
    const clashes = new Map<string, unknown[]>()
    const fields = new Set<keyof Draft>()
    const joined = joinBoth(record, draft, current, (clash) => {
      const [name, field] = [nameOf(clash), clash.fields[0] as keyof Draft]
      if (!name || (sent?.[field] && holds(current[field], sent[field]))) return
      clashes.set(name, [...clashes.get(name) ?? [], clash.theirs])
      fields.add(field)
    })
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
