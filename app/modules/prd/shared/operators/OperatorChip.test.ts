/*
 * Mounts the chip of one operator with different work data and checks the state, the duration and
 * the actions that it offers. The mocked user has the id `own` and the supervisor's permission, so
 * the cases differ only by the operator, the stage's end and the view.
 */
import type { ProductionId, StageId, StageOperator } from '../../records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import OperatorChip from './OperatorChip.vue'

const own = 'own'
// `own` is read when `getUser` is called, not when the mock is set up, which happens before the
// constant has its value.
vi.mock('@/core/session/vrkAuthenticationService', () => ({ getUser: () => ({ vrkId: own, vrkRoles: [] }), answered: Promise.resolve() }))
vi.mock('@/core/session/permissions', () => ({ holds: (permission: string) => permission === 'ROUTE.PRD.PRD_SUPERVISOR' }))

const minute = 60_000
const worked = { since: 1, actualDuration: 90 * minute }
const done = { ...worked, status: 'COMPLETED', workCompleted: true } as const
const ended = { stageConcluded: 5 }

// Without `since`, work counts as not started and its duration of 5 is not shown; with it, the
// same status reads 'disabled'. A missing duration is taken from start to end, 3 - 1 = 2 minutes,
// but a corrected duration of 0 stays 0s. Users may edit only their own time, once their work is
// completed or the stage has ended, and not in the archive.
it.each<[what: string, Partial<StageOperator>, vrkId: string, props: object, text: string, actions: string[]]>([
  ['has not started', { status: 'INACTIVE', actualDuration: 5 }, 'other', {}, 'inactive', ['end_activity']],
  [
    'has not started, in the long view',
    { status: 'INACTIVE' },
    'other',
    { longView: true },
    'inactive -working_duration',
    ['end_activity'],
  ],
  ['works', { ...worked, status: 'IN_PROGRESS' }, own, {}, 'active 1h 30m', ['end_activity']],
  ['was stopped', { ...worked, status: 'INACTIVE' }, 'other', {}, 'disabled 1h 30m', ['end_activity']],
  ['worked from start to end', { status: 'PAUSED', since: minute, until: 3 * minute }, 'other', {}, 'paused 2m', ['end_activity']],
  ['is done', done, 'other', {}, 'completed 1h 30m', []],
  ['is done, and looks at it', done, own, {}, 'completed 1h 30m', ['edit_work_duration']],
  ['has worked for no time, as was corrected', { ...done, until: 90 * minute, actualDuration: 0 }, 'other', {}, 'completed 0s', []],
  ['is done, in the archive', done, own, { isArchived: true }, 'completed 1h 30m', []],
  ['paused when the stage ended', { ...worked, status: 'PAUSED' }, own, ended, 'paused 1h 30m', ['edit_work_duration', 'end_activity']],
])('an operator who %s', (_, work, vrkId, props, text, actions) => {
  const user = { id: 1, vrkId, firstName: 'Elena', surname: 'Zanforlin', imageId: null }
  const chip = mount(OperatorChip, {
    props: {
      operator: { user, ...work } as unknown as StageOperator,
      stageId: 7 as unknown as StageId,
      instanceId: 8 as unknown as ProductionId,
      service: {} as never,
      ...props,
    },
    global: { plugins: [Quasar] },
  })
  const shown = chip
    .findAll('.operator-work, .operator-duration')
    .map(part => part.text())
    .join(' ')
  expect(shown.replace(/\s+/g, ' ')).toBe(text)
  // Compares the whole list in order, so an additional button fails the test too.
  expect(chip.findAll('button').map(button => button.attributes('aria-label'))).toEqual(actions.map(action => `${action}: Elena Zanforlin`))
})
