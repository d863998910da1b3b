import type { Fields } from './fields.ts'
import type { Period } from './periods.ts'
import type { Records, TargetRecord } from '../records.ts'

export type TargetOwner = Pick<TargetRecord, 'groupId' | 'itemId' | 'measure' | 'periodType'>

/** Target values of statistics: a standing target, and others for ranges of periods. */
export function statsTargets({ targets }: Pick<Records, 'targets'>) {
  const isStanding = ({ since, until }: TargetRecord) => since === null && until === null
  const of = (owner: TargetOwner) =>
    targets.where(
      target =>
        target.groupId === owner.groupId
        && target.itemId === owner.itemId
        && target.measure === owner.measure
        && target.periodType === owner.periodType,
    )

  const standing = (owner: TargetOwner) => of(owner).find(isStanding)?.target ?? null

  /** The target for a period: the newest one whose range includes it, otherwise the standing target. */
  function during(owner: TargetOwner) {
    const ranged = of(owner).filter(target => !isStanding(target))
    const usual = standing(owner)
    return ({ key }: Period) => ranged.findLast(({ since, until }) => (since ?? '') <= key && key <= (until ?? '9'))?.target ?? usual
  }

  /** Sets the target for the range in the form. Without a range it replaces the standing target, which null removes. */
  function set(owner: TargetOwner, target: number | null, form?: Fields) {
    const [since, until] = [form?.text('since') || null, form?.text('until') || null]
    if (!since && !until) of(owner).filter(isStanding).forEach(targets.remove)
    if (target !== null) targets.add({ ...owner, target, since, until })
  }

  return { standing, during, set }
}
