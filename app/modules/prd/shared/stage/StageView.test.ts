/*
 * Mounts the stage view around a running stage at a fixed time, and checks its figures, boxes,
 * timer, hint, charts and events. Each test calls `show`, which lays its changes over `running`
 * and its inputs over the default props, and mostly reads the rendered text through `linesOf`. The
 * mocked permission and module checks look at the shared `session` when they are called, so a test
 * switches role or documents before mounting. `session` outlives a test, which is why those that
 * change it set it back.
 */
import type { InstanceProperty, Note, Sampling, StageInstance } from '../../records'
import type { TemplateProperty } from '../../templates/records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import PrdGraphRow from '../charts/PrdGraphRow.vue'
import { saveStageNote } from '../../ProductionService'
import PrdNoteBox from '../notes/PrdNoteBox.vue'
import StageView from './StageView.vue'

/**
 * Hoisted because Vitest moves `vi.mock` calls above the imports, where ordinary constants of the
 * module don't exist yet.
 */
const { session, edited } = vi.hoisted(() => ({ session: { hasDocuments: true, role: 'ADMIN' }, edited: vi.fn() }))
// Without a factory, Vitest replaces the functions of the module by mocks, so no test reaches the
// server and `saveStageNote` can be inspected.
vi.mock('../../ProductionService')
// A user holds exactly one permission here, the one equal to `session.role`; ADMIN doesn't imply
// the others.
vi.mock('@/core/session/permissions', () => ({ holds: (permission: string) => permission === session.role }))
// Keeps the real module except for this one function, which gives the same answer whichever module
// is asked about.
vi.mock('@/core/session/authUserUtils', async original => ({
  ...(await original<object>()),
  isModuleActiveForUser: () => session.hasDocuments,
}))

const minute = 60_000
/**
 * Doubles as the system time and as the `now` prop, so the server's clock and that of the device
 * agree at the start.
 */
const now = Date.UTC(2024, 1, 7, 10)
// Timers and `Date` are both faked, so the countdown moves only when a test advances it.
beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

/**
 * Required and filled in with one value unless `rest` says otherwise.
 */
const property = (name: string, rest: Partial<InstanceProperty>) =>
  ({ id: name, name, required: true, values: [{ value: 'done' }], ...rest }) as unknown as InstanceProperty
/**
 * An actual, valid count by default; a test turns it into a forecast with `projection: true`.
 */
const sampling = (rest: Partial<Sampling>) => ({ id: null, valid: true, lastModifiedValue: 5, ...rest }) as Sampling
/**
 * Started 30 minutes ago and due in 60, which matches the 90 minutes of `expectedDuration`. With
 * 1,000 pieces and 3 controls, one is due every 250 pieces, so at 251 pieces the first has passed
 * and the second is due at 500. The open break is what makes the box for breaks appear.
 */
const running = {
  id: 7,
  name: 'Turning',
  color: '#0097A7',
  type: 'PIECES_PRODUCTION',
  status: 'ACTIVE',
  startTime: now - 30 * minute,
  endTime: null,
  expectedEndTime: now + 60 * minute,
  expectedDuration: 90 * minute,
  currentPiecesNumber: 251,
  expectedPiecesNumber: 1000,
  ipcOccurrences: 3,
  hints: 'Mind the seal.',
  breaks: [{ startTime: now - 9 * minute, endTime: null }],
  goodPiecesSamplings: [],
  scrapsSamplings: [],
  noteList: [],
  properties: [],
  ipcProperties: [],
  ipcList: [],
} as unknown as StageInstance

/**
 * Both arguments override defaults: `changes` alters fields of the stage, `inputs` alters props of
 * the view. The spread copies `running`, so no test changes the shared object itself.
 */
const show = (changes: Partial<StageInstance> = {}, inputs: object = {}) =>
  mount(StageView, {
    props: {
      stage: { ...running, ...changes },
      instanceId: 3 as never,
      currentStageId: running.id,
      isArchived: false,
      now,
      editStage: edited,
      // The odd clock value 9 stands out from `now`, should a reload ever reach the view.
      reload: () => Promise.resolve({ now: 9, stages: [] }),
      workService: {} as never,
      showProperties: true,
      showNotes: true,
      ...inputs,
    },
    slots: { requests: 'those of the stage', documents: 'those of the stage' },
    // ECharts needs a real browser.
    global: { plugins: [Quasar], stubs: { PrdGraphRow: true } },
  })
/**
 * Collapses line breaks and indentation of the template into single spaces, so that the expected
 * texts don't depend on its layout.
 */
const linesOf = (view: ReturnType<typeof show>, selector: string) => view.findAll(selector).map(part => part.text().replace(/\s+/g, ' '))

// The order of the boxes counts as well: each type arranges the same parts differently, and
// `toEqual` compares the lists position by position. A purely timed stage has neither piece
// figures nor a box for controls.
it.each<[StageInstance['type'], figures: string[], boxes: string[]]>([
  [
    'TEMPORAL',
    ['type temporal', 'planned_duration 1h 30m'],
    ['breaks', 'requests', 'documents', 'involved_operators', 'properties', 'notes'],
  ],
  [
    'PIECES_PRODUCTION',
    ['type pieces_production', 'completion 251 / 1,000', 'next_ipc 500 ipc 2/3'],
    ['breaks', 'properties', 'ipc_properties', 'requests', 'involved_operators', 'notes', 'documents'],
  ],
  [
    'TEMPORAL_PIECES',
    ['type mixed_production', 'planned_duration 1h 30m', 'completion 251 / 1,000', 'next_ipc 500 ipc 2/3'],
    ['breaks', 'requests', 'documents', 'involved_operators', 'notes', 'properties', 'ipc_properties'],
  ],
])('a stage of the kind %s shows what matters for it', (type, figures, boxes) => {
  const view = show({ type })
  expect(linesOf(view, '.stage-figure p')).toEqual(figures)
  expect(linesOf(view, 'h2')).toEqual(boxes)
  // No sampling exists here, so the timed stage has no chart, while the types that count pieces
  // show theirs even when it is empty.
  expect(view.findComponent(PrdGraphRow).exists()).toBe(type !== 'TEMPORAL')
})

// Each missing box has its own cause: no breaks, no `workService`, `showProperties` off, and no
// active documents module. Requests and notes remain. The second half keeps the figures of a stage
// without numbers, but with a dash as value.
it("hides boxes that the page or the user doesn't have", () => {
  session.hasDocuments = false
  expect(linesOf(show({ breaks: [] }, { workService: undefined, showProperties: false }), 'h2')).toEqual(['requests', 'notes'])
  session.hasDocuments = true
  const empty = { expectedPiecesNumber: null, currentPiecesNumber: null, expectedDuration: null }
  expect(linesOf(show({ ...empty, type: 'TEMPORAL_PIECES' }), '.stage-figure p')).toEqual([
    'type mixed_production',
    'planned_duration -',
    'completion -',
    'next_ipc -',
  ])
})

// Only a current stage that isn't late counts down: 60 minutes are left, hence `1h`. Late or not
// current gives a dash. An ended stage shows how long it took instead, from 30 minutes ago to one
// second ago, which is 29m 59s.
it.each<[what: string, changes: Partial<StageInstance>, currentStageId: number, text: string[]]>([
  ['runs', {}, 7, ['1h', 'at_the_end']],
  ['is late', { expectedEndTime: now - minute }, 7, ['-', 'at_the_end']],
  ["isn't the current one", {}, 8, ['-', 'at_the_end']],
  ['has ended', { endTime: now - 1000 }, 8, ['29m 59s', 'duration']],
])('the time left of a stage that %s', (_, changes, currentStageId, text) => {
  expect(linesOf(show(changes, { currentStageId }), '.stage-time > p > *')).toEqual(text)
})

it('shows the right remaining time after the device has slept', async () => {
  const view = show()
  // Moves the clock without firing timers, as when a device sleeps. The next tick comes a second
  // later, so 60 minutes less 20 minutes and 1 second leave 39m 59s. A timer that subtracted one
  // second per tick would show 59m 59s.
  vi.setSystemTime(now + 20 * minute)
  await vi.advanceTimersByTimeAsync(1000)
  expect(linesOf(view, '.stage-time > p > *')).toEqual(['39m 59s', 'at_the_end'])
})

// The hint needs both `showHint` and the current stage. Closing it only emits the new value, as
// the parent owns the flag through `v-model:showHint`.
it('shows the hint of the current stage until it is closed', async () => {
  expect(show().find('.stage-hint').exists()).toBe(false)
  expect(show({}, { showHint: true, currentStageId: 8 }).find('.stage-hint').exists()).toBe(false)
  const view = show({}, { showHint: true })
  expect(view.get('.stage-hint').text()).toBe('Mind the seal.')
  await view.get('.stage-hint button').trigger('click')
  expect(view.emitted('update:showHint')).toEqual([[false]])
})

it('shows the charts of a time stage only once pieces are counted', async () => {
  // A forecast isn't a count, so on its own it leaves the section for detected pieces out.
  const foreseen = sampling({ projection: true, lastModifiedValue: 90 })
  expect(
    show({ type: 'TEMPORAL', goodPiecesSamplings: [foreseen] })
      .find('.detected')
      .exists(),
  ).toBe(false)
  // The forecast comes last and is higher, yet the summary has to show 12, the actual count.
  const counted = [sampling({ id: 1 as never, lastModifiedValue: 12 }), foreseen]
  const view = show({ type: 'TEMPORAL', goodPiecesSamplings: counted })
  expect(linesOf(view, '.detected > span')).toEqual(['12 good_pieces'])
  // The button swaps the summary for the chart: one appears as the other goes.
  await view.get('.detected button').trigger('click')
  expect([view.findComponent(PrdGraphRow).exists(), linesOf(view, '.detected > span')]).toEqual([true, []])
})

it('shows values and marks missing ones', () => {
  // A required property marks `null` as missing but shows an empty string as it is; the optional
  // one below gets a dash for `null`. The `cp` of 1.005 has to become 1.01, whereas `toFixed(2)`
  // would give 1.00, as the binary number lies slightly below. Figures without a value keep their
  // bare label.
  const torque = property('torque', {
    values: [{ value: '25' }, { value: null }, { value: '' }],
    processCapabilityCalculationEnabled: true,
    cp: 1.005,
    cpk: 2,
    average: null,
  })
  const view = show({
    properties: [torque, property('remark', { required: false, values: [{ value: null }] })],
    ipcProperties: [{ name: 'seal' } as TemplateProperty],
    ipcList: [{ number: 1, properties: [property('seal', {})] }],
  })
  // The first section holds the properties of the stage itself, the second those recorded at its
  // controls. Only the first may say that something required is missing, since each value of the
  // control is filled in.
  const [own, ofControls] = view.findAll('.stage-properties > section')
  expect(own!.findAll('.property-value').map(value => value.text())).toEqual(['25', 'Required', '', '-'])
  expect(own!.findAll('.property-figures > span').map(value => value.text())).toEqual(['1.01 cp', '2.00 cpk', 'AVG', 'VAR'])
  expect(own!.text()).toContain('prd_prop_stage_required')
  expect(ofControls!.text()).toContain('ipc 1')
  expect(ofControls!.text()).not.toContain('prd_prop_stage_required')
})

it('emits the stage after its properties were saved', async () => {
  const filled = { properties: [property('seal', {})] }
  const saved = { ...running, name: 'saved' }
  // The dialog resolves to the saved stage, or to undefined when nothing was saved; then no event
  // may be emitted.
  for (const answer of [saved, undefined]) {
    edited.mockResolvedValueOnce(answer)
    const view = show(filled)
    await view.get('.stage-properties button').trigger('click')
    // Lets the promise of the dialog settle, which the click alone doesn't wait for.
    await vi.advanceTimersByTimeAsync(0)
    expect(edited).toHaveBeenLastCalledWith(3, { ...running, ...filled }, 'PROP')
    // For undefined, `answer &&` yields undefined, which is also what `emitted` returns for an
    // event that never occurred.
    expect(view.emitted('update:stage')).toEqual(answer && [[answer]])
  }
  // Operators may edit the current stage only. Stage 8 is current here, so stage 7 offers them no
  // button.
  session.role = 'ROUTE.PRD.PRD_OPERATOR'
  expect(show(filled, { currentStageId: 8 }).find('.stage-properties button').exists()).toBe(false)
  session.role = 'ADMIN'
})

it('adds a new note to its stage', async () => {
  const view = show()
  const note = { id: 1, content: 'Seal changed', user: { firstName: 'Elena', surname: 'Zanforlin' } } as unknown as Note
  const box = view.getComponent(PrdNoteBox)
  // Saving and showing are separate steps: the owner passed to the box knows the production 3 and
  // the stage 7, while the later `update:notes` makes the view emit a stage with the new list. The
  // view doesn't change its own prop.
  await box.props('owner').saveNote(note)
  expect(saveStageNote).toHaveBeenLastCalledWith(3, 7, note)
  box.vm.$emit('update:notes', [note])
  expect(view.emitted('update:stage')).toEqual([[{ ...running, noteList: [note] }]])
})
