import type { ProductionInstance, StageInstance, StageStatus } from '../records'
import { beforeEach, expect, it, vi } from 'vitest'
import { confirm } from '@/core/dialogs/confirm'
import { ServerError } from '@/core/server/server'
import * as prdManufactureModal from '../end/prdManufactureModal'
import { getInstanceById, nextStage, pauseProduction } from '../ProductionService'
import { perform } from '../shared/run/actions'
import { instanceActions, type Situation } from './instanceActions'

vi.mock('../ProductionService')
vi.mock('../end/prdManufactureModal')
vi.mock('@/core/dialogs/confirm', () => ({ confirm: vi.fn(async (_: string, action: () => unknown) => (await action(), true)) }))
vi.mock('@/core/texts/translationsService', () => ({ t: (key: string) => key }))
beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(nextStage).mockResolvedValue(undefined)
})

interface Case extends Partial<Omit<Situation, 'production' | 'stage'>> {
  status: StageStatus
  isLast?: boolean
  isArchived?: boolean
  /** Has a bill of materials and a warehouse. */
  hasMaterials?: boolean
  lacksMovements?: boolean
}

function situation({ status, isLast, isArchived = false, hasMaterials, lacksMovements, ...rest }: Case): Situation {
  const stages = [1, 2, 3].map(order => ({ id: order, sequenceOrderNumber: order, status: 'SCHEDULED' }))
  const stage = stages[isLast ? 2 : 1]!
  stage.status = status
  const view = rest.view ?? 'running'
  const isCurrent = status === 'ACTIVE' || status === 'PAUSED'
  return {
    stage: stage as unknown as StageInstance,
    production: {
      id: 9,
      stages,
      currentStage: view !== 'running' ? null : isCurrent ? stage : stages[0],
      archived: isArchived,
      properties: [{}],
      sku: { bom: hasMaterials ? { items: [{}] } : null },
      rawMaterialsWarehouse: hasMaterials ? {} : null,
      productMovementsCompleted: lacksMovements ? false : null,
    } as unknown as ProductionInstance,
    reloadStages: vi.fn(),
    view,
    isOperator: false,
    hasWarehouse: true,
    ...rest,
  }
}
const shown = (at: Case) => instanceActions.filter(({ isShown }) => isShown(situation(at))).map(({ label }) => label)

const always = ['delete_production', 'edit_stage', 'edit_properties', 'edit_production', 'move_to_other_line']
const operators = ['edit_stage', 'edit_properties', 'edit_production']

it.each<[Case, string[]]>([
  [{ status: 'ACTIVE' }, ['pause', 'next_stage', 'add_value', ...always]],
  [{ status: 'ACTIVE', isOperator: true }, ['pause', 'next_stage', 'add_value', ...operators]],
  [{ status: 'ACTIVE', isLast: true }, ['pause', 'finish_production', 'add_value', ...always]],
  [{ status: 'PAUSED', isLast: true }, ['resume', 'add_value', ...always]],
  // Not the current stage.
  [{ status: 'SCHEDULED' }, always],
  [{ status: 'CONCLUDED', isOperator: true }, ['edit_properties', 'edit_production']],
  [{ status: 'CONCLUDED', view: 'summary' }, ['delete_production', 'edit_stage', 'edit_properties', 'edit_production']],
  [{ status: 'CONCLUDED', view: 'stages' }, ['add_value', 'delete_production', 'edit_stage', 'edit_properties', 'edit_production']],
  [{ status: 'CONCLUDED', view: 'summary', lacksMovements: true, isArchived: true }, ['carry_out_movements']],
  [{ status: 'CONCLUDED', view: 'summary', lacksMovements: true, hasWarehouse: false, isOperator: true }, []],
  [{ status: 'CONCLUDED', view: 'stages', isArchived: true }, []],
])('offers in %o: %j', (at, labels) => expect(shown(at)).toEqual(labels))

it.each<[Case, boolean]>([
  [{ status: 'ACTIVE', isLast: true, hasMaterials: true }, true],
  [{ status: 'ACTIVE', isLast: true, hasMaterials: true, hasWarehouse: false }, false],
  [{ status: 'ACTIVE', isLast: true }, false],
])('ends %o with a manufacture: %s', async (at, isManufactured) => {
  const last = situation(at)
  const [finish] = instanceActions.filter(({ label, isShown }) => label === 'finish_production' && isShown(last))
  expect(await perform(finish!, last)).toBe(true)
  expect([vi.mocked(prdManufactureModal.open).mock.calls.length, vi.mocked(nextStage).mock.calls]).toEqual(
    isManufactured ? [1, []] : [0, [[9, 3]]],
  )
})

it('reloads the page and closes the confirmation after a refused step', async () => {
  vi.mocked(pauseProduction).mockRejectedValue(new ServerError(400, { message: 'No.' }))
  expect(await perform(instanceActions[0]!, situation({ status: 'ACTIVE' }))).toBe(true)
  expect(confirm).toHaveBeenCalledOnce()
})

it('checks the stage after a lost response', async () => {
  const at = situation({ status: 'ACTIVE' })
  vi.mocked(pauseProduction).mockRejectedValue(new ServerError(-1))
  await expect(perform(instanceActions[0]!, at)).rejects.toThrow(ServerError)
  const { isDone } = vi.mocked(confirm).mock.lastCall![2]!
  const answers = []
  for (const status of ['ACTIVE', 'PAUSED'] as const) {
    vi.mocked(getInstanceById).mockResolvedValue({ stages: [{ ...at.stage, status }] } as ProductionInstance)
    answers.push(await isDone!())
  }
  expect(answers).toEqual([false, true])
})
