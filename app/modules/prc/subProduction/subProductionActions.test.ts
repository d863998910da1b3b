/*
 * Checks which actions a sub-production offers, what follows a refused step, and which status is
 * shown. `situation` turns a few flags into a sub-production with two stages. The table filters
 * the real actions by `isShown` and compares the labels in order, so moving a button fails a case
 * too. The service is mocked, so steps don't reach a server.
 */
import type { SubProduction } from '../orders/records'
import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { perform } from '../../prd/shared/run/actions'
import { pauseSubProductionInstance } from '../ProductionOrderService'
import { statusOfSubProduction } from './subProductionStatus'
import { type Situation, subProductionActions } from './subProductionActions'

vi.mock('../ProductionOrderService')
// Stands for a user who agrees at once: the action runs, and the comma expression then gives true.
vi.mock('@/core/dialogs/confirm', () => ({ confirm: vi.fn(async (_: string, action: () => unknown) => (await action(), true)) }))
beforeEach(() => void vi.clearAllMocks())

interface Case {
  /**
   * Status of the first stage, which is then the current one. If missing, that stage is CONCLUDED
   * and there is no current stage.
   */
  current?: 'SCHEDULED' | 'ACTIVE' | 'PAUSED'
  /** All operators have finished. */
  isDone?: boolean
  /**
   * Shows the second stage, which is SCHEDULED, instead of the first.
   */
  isOther?: boolean
  /**
   * The sub-production hasn't been started, so `instantiated` is false.
   */
  isOpen?: boolean
  isArchived?: boolean
  /**
   * Leaves only the shown stage undefined; the sub-production keeps its two stages.
   */
  hasNoStages?: boolean
  view?: Situation['view']
}

function situation({
  current,
  isDone = false,
  isOther,
  isOpen,
  isArchived = false,
  hasNoStages = false,
  view = 'running',
}: Case): Situation {
  const stages = [
    { id: 1, status: current ?? 'CONCLUDED', workCompleted: isDone },
    { id: 2, status: 'SCHEDULED', workCompleted: false },
  ]
  const production = {
    id: 9,
    instantiated: !isOpen,
    archived: isArchived,
    stages,
    currentStage: current ? stages[0] : null,
    properties: [{}],
  } as unknown as SubProduction
  return { production, stage: hasNoStages ? undefined : stages[isOther ? 1 : 0], view, order: {} } as unknown as Situation
}

/**
 * Edit actions of the running view. In the other views `edit_production` takes the place of
 * `edit_sub_production`.
 */
const running = ['edit_stage', 'edit_properties', 'edit_sub_production']
const ended = ['edit_stage', 'edit_properties', 'edit_production']

it.each<[Case, string[]]>([
  [{ current: 'SCHEDULED', isOpen: true }, ['start_sub_production', ...running]],
  [{ isOpen: true, hasNoStages: true }, ['start_sub_production', 'edit_properties', 'edit_sub_production']],
  [{ current: 'ACTIVE' }, ['pause', 'add_value', ...running]],
  [{ current: 'ACTIVE', isOther: true }, running],
  [{ current: 'PAUSED' }, ['add_value', ...running]],
  [{ current: 'PAUSED', isDone: true, isOther: true }, ['finish_subproduction', ...running]],
  [{ view: 'summary' }, ended],
  [{ view: 'stages' }, ['add_value', ...ended]],
  [{ view: 'stages', isArchived: true }, []],
])('offers in %o: %j', (at, labels) =>
  expect(subProductionActions.filter(({ isShown }) => isShown(situation(at))).map(({ label }) => label)).toEqual(labels),
)

it('reloads the page after a refused step', async () => {
  // Even though the server refuses with status 400, `perform` must give true, which asks for the
  // reload.
  vi.mocked(pauseSubProductionInstance).mockRejectedValue(new ServerError(400))
  const pause = subProductionActions.find(({ label }) => label === 'pause')!
  // Stage 2 is shown while stage 1 is current. The call expected below has stage id 1, which
  // proves that the step uses the current stage and not the shown one.
  expect(await perform(pause, situation({ current: 'ACTIVE', isOther: true }))).toBe(true)
  expect(pauseSubProductionInstance).toHaveBeenCalledWith(9, 1)
})

/**
 * A sub-production that has started and not ended; the cases override single fields of it.
 */
const times = { startTime: 1, endTime: null, instantiated: true }
const at = (status: string, workCompleted = false) => ({ status, workCompleted }) as SubProduction['currentStage']
it.each<[Parameters<typeof statusOfSubProduction>[0], string]>([
  [{ ...times, currentStage: at('PAUSED', true) }, 'INTERVENTION'],
  [{ ...times, currentStage: at('PAUSED') }, 'PAUSED'],
  [{ ...times, currentStage: at('SCHEDULED') }, 'IN_PROGRESS'],
  [{ ...times, endTime: 5, currentStage: null }, 'COMPLETED'],
  [{ ...times, startTime: null, currentStage: at('SCHEDULED') }, 'INSTANTIATED'],
  [{ ...times, startTime: null, instantiated: false, currentStage: null }, 'NOT_INSTANTIATED'],
])('shows the status of %o: %s', (subProduction, standing) => expect(statusOfSubProduction(subProduction)).toBe(standing))
