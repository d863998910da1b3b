/*
 * Checks who may edit and add values in a row of charts, when the row reloads its stage, and which
 * tabs warn. The permission check and both modals are mocked, so the tests click buttons and look
 * at the arguments the modals receive. The flag in `page` and the mocks are shared by the tests,
 * so a test sets the flag before it mounts the row.
 */
import type { StageInstance } from '../../records'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { vrkColors } from '@/core/constants'
import { chartTabs } from './chartTabs'
import PrdGraphRow from './PrdGraphRow.vue'

/**
 * Hoisted because `vi.mock` factories are moved above the imports. It is an object so that a test
 * can change the flag after the mock was set up.
 */
const page = vi.hoisted(() => ({ isOfOperators: false }))
const { show, create } = vi.hoisted(() => ({ show: vi.fn(), create: vi.fn() }))
// Gives the same answer for whatever permission is asked, and reads the flag at the time of the
// call.
vi.mock('@/core/session/permissions', () => ({ holds: () => page.isOfOperators }))
vi.mock('../samplings/productionValuesModal', () => ({ show }))
vi.mock('../samplings/editPrdSamplingModal', () => ({ create }))

const stage = {
  id: 7,
  color: '#0097a7',
  startTime: 5,
  expectedPiecesNumber: 100,
  currentPiecesNumber: 8,
  acceptableProductionScrapsPercentage: 2,
  goodPiecesSamplings: [],
  scrapsSamplings: [],
} as unknown as StageInstance
/**
 * `inputs` comes last in the props, so a case can replace any default, even the stage.
 */
const open = (inputs: object) => {
  const reload = vi.fn(() => Promise.resolve({ now: 9, stages: [] }))
  const box = mount(PrdGraphRow, { props: { stage, now: 9, isArchived: false, reload, ...inputs }, global: { plugins: [Quasar] } })
  const button = (label: string) => box.findAll('button').find(each => each.text().includes(label))
  return { box, reload, button }
}

// The last two columns are whether values may be edited and whether one may be added. For
// operators, the current stage has to be this one, with id 7. For others, an archived production
// forbids both, while a stage without a start time still allows editing but not adding.
it.each([
  ['operators, at the current stage', true, { currentStageId: 7 }, true, true],
  ['operators, at another stage', true, { currentStageId: 8 }, false, false],
  ['others, on one that runs', false, { currentStageId: 8 }, true, true],
  ["others, on one that hasn't started", false, { stage: { ...stage, startTime: null } }, true, false],
  ['others, on an archived one', false, { isArchived: true }, false, false],
])('allows editing and adding values: %s', async (_, isOfOperators, inputs, isEditable, mayAdd) => {
  page.isOfOperators = isOfOperators
  const { button } = open(inputs)
  await button('show_values')!.trigger('click')
  expect(show).toHaveBeenLastCalledWith('GOOD', expect.objectContaining({ id: 7 }), isEditable, expect.any(Function))
  // A missing button is found as `undefined`, which stands for not being allowed to add.
  expect(button('add_value') !== undefined).toBe(mayAdd)
})

// The modal first resolves to `undefined`, which must not reload anything, and then to a sampling,
// which must reload exactly once.
it('reloads the stage after a value was added', async () => {
  page.isOfOperators = false
  const { button, reload } = open({})
  create.mockResolvedValueOnce(undefined)
  await button('add_value')!.trigger('click')
  await flushPromises()
  expect(reload).not.toHaveBeenCalled()
  create.mockResolvedValueOnce({ id: 1 })
  await button('add_value')!.trigger('click')
  await flushPromises()
  expect(create).toHaveBeenLastCalledWith(expect.objectContaining({ id: 7 }), expect.any(Function))
  expect(reload).toHaveBeenCalledTimes(1)
})

// 8 pieces are fewer than the 9 expected, and 2.5 percent is more than the acceptable 2. The tab
// for the scrap count takes the warning color too, but has no warning, as the limit applies to the
// percentage.
it('shows warnings on the tabs for too few pieces and too many scraps', () => {
  const last = { valid: true, lastModifiedValue: 8, expectedValue: 9, scrapsPercentage: 2.5 } as never
  const tabs = chartTabs({ ...stage, goodPiecesSamplings: [last], scrapsSamplings: [last] })
  expect(tabs.map(({ hasWarning }) => hasWarning)).toEqual([true, false, true])
  expect(tabs.map(({ color }) => color)).toEqual([vrkColors.warning, vrkColors.warning, vrkColors.warning])
})
