/*
 * Checks that default texts follow the chosen conditions after an earlier request for them has
 * failed. The services are mocked and the clock is fake, so timers run only when the test advances
 * it.
 */
import type { ActionType, TriggerCondition } from '../records'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { ServerError } from '@/core/server/server'
import { useWizard } from './useWizard'

/**
 * Vitest moves `vi.mock` above the imports, so a mock used in its factory has to be created by
 * `vi.hoisted`.
 */
const { getActionTemplate } = vi.hoisted(() => ({ getActionTemplate: vi.fn() }))
vi.mock('../TriggerActionsService', () => ({
  getActions: () => Promise.resolve({ results: [] }),
  getTriggers: () => Promise.resolve({ results: [] }),
  getActionTemplate,
}))
vi.mock('../RctPropertiesService', () => ({ getProperties: () => Promise.resolve({ results: [] }) }))

it('takes no proposal for a property that was given up meanwhile', async () => {
  vi.useFakeTimers()
  getActionTemplate.mockImplementation(([condition]: TriggerCondition[]) =>
    Promise.resolve({ template: { content: `${condition!.propertyName} is high` } }),
  )
  const screen = effectScope()
  const wizard = screen.run(() => useWizard(undefined, { id: 7 as never, name: 'Press' }, vi.fn()))!
  // Lets the editor finish loading, as `wizard.editor.value` is needed next.
  await vi.advanceTimersByTimeAsync(0)
  const { draft } = wizard.editor.value!
  const [force, speed] = ['Force', 'Speed'].map(name => ({ propertyId: name, propertyName: name }) as unknown as TriggerCondition)
  const propose = async () => {
    wizard.enter(4)
    await vi.advanceTimersByTimeAsync(0)
  }

  wizard.toggle(force!)
  wizard.chooseAction({ id: 1, code: 'NOTIFICATION_DELIVERY' } as unknown as ActionType)
  // Only the next call fails; later ones use the implementation above.
  getActionTemplate.mockRejectedValueOnce(new ServerError(-1))
  await propose()
  expect(wizard.loads.params.failed).toBe(true)

  // Leaving step 4 withdraws the failed proposal before `Force` is exchanged for `Speed`.
  wizard.enter(1)
  wizard.toggle(force!)
  wizard.toggle(speed!)
  await propose()
  // A minute leaves time for a late retry. Two calls in total, one per property, show that none
  // was made for `Force`.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(draft.actions).toMatchObject([{ json: { info: { content: 'Speed is high' } } }])
  expect(getActionTemplate).toHaveBeenCalledTimes(2)
  screen.stop()
  vi.useRealTimers()
})
