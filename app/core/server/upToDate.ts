import { computed, getCurrentScope, onScopeDispose, shallowReactive, toRaw, watch } from 'vue'
import { isSignedOut } from '../session/shownUser'

/**
 * The measure of age: each question takes the next number when it is sent, each answered write when its answer comes, and each
 * value from elsewhere when it is assigned. Clock times won't do, as two of them can be the same.
 */
let latest = 0
export const nextMoment = () => ++latest

let latestWrite = 0
/** Called for every answer to a write. */
export const countWrite = () => void (latestWrite = nextMoment())
/** Whether the answer to a question of this moment may lack a change that was saved since. */
export const mayLackChange = (moment: number) => moment < latestWrite

/** Asks again as long as something was saved meanwhile. */
export async function askCurrent<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  for (;;) {
    const moment = nextMoment()
    const answer = await ask()
    if (!mayLackChange(moment)) return answer
  }
}

const moments = new WeakMap<object, number>()
/** Notes when the rows of a list were asked for, so that a slow list can't undo what a row's own component has loaded since. */
export const noteMoment = (rows: readonly unknown[], moment: number) =>
  rows.forEach(row => typeof row === 'object' && row && moments.set(row, moment))
/** When a record was asked for; now, if it comes from elsewhere, such as from a save. */
export const momentOf = (record: unknown) => moments.get(toRaw(record) as object) ?? nextMoment()

interface Shown {
  /** Asks for it again, soon and quietly. */
  refresh: () => void
  /** Asks at once, and tells the user if that fails. */
  load?: () => Promise<unknown>
  /** From when the data is, once newer data is overdue. */
  lateSince?: number
}
const shown = shallowReactive(new Set<Shown>())

/** Keeps something up to date for as long as the calling component lives. `useLoad` does it for all that it loads. */
export function whileShown(part: Shown) {
  if (!getCurrentScope()) return
  shown.add(part)
  onScopeDispose(() => shown.delete(part))
}

/** Brings everything on the screen up to date: after a write that was lost or whose record is gone, a gap in the notices, or a new login. */
export const refreshAll = () => shown.forEach(part => part.refresh())
watch(isSignedOut, isOut => isOut || refreshAll())

/** For the user's "Reload": `load` asks at once for what he means by it, and all else on the screen follows. */
export function reloadAll<Result>(load: () => Result): Result {
  refreshAll()
  return load()
}

const late = computed(() => [...shown].filter(({ lateSince }) => lateSince !== undefined))
/** Since when something on the screen is out of date. */
export const outOfDateSince = computed(() => (late.value.length ? Math.min(...late.value.map(part => part.lateSince!)) : undefined))
/** For the user's "Reload" beside that. */
export const reloadLate = () => reloadAll(() => Promise.all(late.value.map(async part => part.load?.())))
