/*
 * Checks which actions operators are offered for their own work, which status they see, and what
 * happens if the server refuses. The order service is mocked and `isYou` recognises the user by
 * the `vrkId` `own`, so neither a server nor a session is needed.
 */
import type { Activity } from '../orders/records'
import { expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { startActivityOperator } from '../ProductionOrderService'
import { activityActions, type Situation, userStatusOf } from './activityActions'

// Vitest moves this above the imports, so the actions already receive the mocked functions when
// they are set up.
vi.mock('../ProductionOrderService')
vi.mock('@/core/session/authUserUtils', () => ({ isYou: ({ vrkId }: { vrkId: unknown }) => vrkId === 'own' }))

/**
 * Gives the user an older `COMPLETED` entry before the one with the status `work`, and adds
 * another operator who is at work. Results are right only if the last own entry counts and the
 * other operator's is ignored. Without `work`, the user has no entry at all.
 */
function situation(work: string | undefined, runnable: boolean, stageStatus = 'ACTIVE') {
  const entry = (vrkId: string, status?: string) => (status ? [{ user: { vrkId }, status }] : [])
  const stage = {
    id: 71,
    status: stageStatus,
    operators: [...entry('own', work && 'COMPLETED'), ...entry('own', work), ...entry('other', 'IN_PROGRESS')],
  }
  const activity = { runnable, stage, subProduction: { id: 7 } } as unknown as Activity
  return { activity, reload: vi.fn(), reloadStages: vi.fn() } satisfies Situation
}

const atWork = ['add_value', 'pause_activity', 'end_activity']

// An activity that isn't runnable says so even if work on it has begun, but that work can still be
// paused, ended or restarted. While the stage is paused, work in progress offers nothing.
it.each<[work: string | undefined, runnable: boolean, stage: string, status: string | undefined, actions: string[]]>([
  ['INACTIVE', true, 'SCHEDULED', 'INACTIVE', ['start_activity']],
  ['INACTIVE', false, 'SCHEDULED', 'NOT-RUNNABLE', []],
  ['IN_PROGRESS', true, 'ACTIVE', 'IN_PROGRESS', atWork],
  ['IN_PROGRESS', false, 'ACTIVE', 'NOT-RUNNABLE', atWork],
  ['IN_PROGRESS', true, 'PAUSED', 'IN_PROGRESS', []],
  ['PAUSED', false, 'PAUSED', 'NOT-RUNNABLE', ['restart_activity']],
  ['COMPLETED', true, 'PAUSED', 'COMPLETED', []],
  [undefined, true, 'ACTIVE', undefined, []],
])('of work that is %s (runnable: %s, stage %s) says %s and offers %j', (work, runnable, stage, status, actions) => {
  const at = situation(work, runnable, stage)
  expect(userStatusOf(at.activity)).toBe(status)
  expect(activityActions.filter(({ isShown }) => isShown(at)).map(({ label }) => label)).toEqual(actions)
})

it('offers no start to operators removed from the stage', () => {
  const at = situation('INACTIVE', true, 'SCHEDULED')
  // Index 1 is the user's last entry, the one that counts; index 0 is the older, completed one.
  at.activity.stage.operators[1]!.currentlyInvolved = false
  expect(activityActions.filter(({ isShown }) => isShown(at))).toEqual([])
})

it('reloads the activity after a refusal or a lost response', async () => {
  vi.mocked(startActivityOperator).mockRejectedValue(new ServerError(400))
  const at = situation('INACTIVE', true)
  // The first action is the start. Its error must still reach the caller although the reload has
  // been triggered.
  await expect(activityActions[0]!.run(at)).rejects.toThrow()
  expect(at.reload).toHaveBeenCalledOnce()
})
