/*
 * Mounts the form of a stage with different stages and props, and checks which fields it shows,
 * which values it accepts and how the choice of operators follows the selected items. `placed`
 * does the common work: it fills in a default stage, mounts the form under a parent that holds the
 * validity, and waits for the first requests. The tests then read labels and validity through the
 * functions that it returns, or change the stage through the page.
 */
import type { InstanceProperty, StageInstance } from '../../records'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import { useForm } from '@/core/forms/validity'
import { getPrdOperators, searchCategories } from '@/core/organisation/UsersService'
import EditStageInstance from './EditStageInstance.vue'
import StageItemsField from './StageItemsField.vue'

vi.mock('@/core/organisation/UsersService')
// Both lists arrive empty, so the form can be mounted without a server and no test depends on
// offered operators or categories.
vi.mocked(getPrdOperators).mockResolvedValue({ results: [] } as never)
vi.mocked(searchCategories).mockResolvedValue({ results: [] } as never)

/**
 * A required property without a value. Whether that makes the form invalid depends on the progress
 * of the stage, so several cases below share it.
 */
const property = {
  name: 'Coolant',
  valueType: 'STRING',
  required: true,
  values: [{ value: null }],
  enumValues: [],
  processCapabilityCalculationEnabled: true,
} as unknown as InstanceProperty
const started = { startTime: 1_600_000_000_000 }
const ended = { ...started, endTime: 1_600_000_060_000 }

async function placed(changes: Partial<StageInstance>, props: object = {}) {
  // Reactive, so that the form renders again when it changes the stage; the tests read the changes
  // from this same object.
  const stage = reactive({
    type: 'PIECES_PRODUCTION',
    color: '#00546a',
    startTime: null,
    endTime: null,
    properties: [],
    ipcList: [],
    ipcOccurrences: 0,
    ...changes,
  }) as StageInstance
  // Only a placeholder: the real validity exists once `setup` has run, which then replaces this
  // function.
  const form = { isValid: () => true }
  const page = mount(
    {
      setup() {
        const { isValid } = useForm()
        form.isValid = () => isValid.value
        return () => h(EditStageInstance, { stage, ...props })
      },
    },
    { global: { plugins: [Quasar] } },
  )
  await flushPromises()
  // `isValid` looks up `form.isValid` at each call and so gets the current state, not the one at
  // mounting.
  return { page, stage, isValid: () => form.isValid(), shown: () => page.findAll('h3, .q-field__label').map(label => label.text()) }
}

const pieces = ['expected_pieces_number', 'scraps_percentage', 'target_speed', 'ipc_occurences']
const controlled = { ipcList: [{ number: 1, properties: [property] }] }

// The type and the progress decide on the fields. A stage with pieces shows all four of `pieces`
// before it starts, but only scraps and speed while it runs; a temporal one has a duration
// instead, and one of both kinds has neither. `onlyEdit` narrows the form further.
it.each<[string, changes: Partial<StageInstance>, props: object, shown: string[]]>([
  ['before it starts', {}, {}, ['items', ...pieces, 'properties', 'notes']],
  ['whose time is measured', { type: 'TEMPORAL' }, {}, ['items', 'duration', 'properties', 'notes']],
  ['of both kinds', { type: 'TEMPORAL_PIECES' }, {}, ['items', 'properties', 'notes']],
  ['that runs', started, { isEditMode: true }, ['prd_start *', 'clock_time *', 'scraps_percentage', 'target_speed', 'properties', 'notes']],
  [
    'that has ended',
    { ...ended, type: 'TEMPORAL' },
    { isEditMode: true, isSubInstance: true },
    ['prd_start *', 'clock_time *', 'prd_end *', 'clock_time *', 'duration', 'properties', 'notes'],
  ],
  ['of which only the properties are edited', controlled, { onlyEdit: 'PROP' }, ['items', 'properties']],
  [
    'of which only those of its controls are',
    { ...started, ...controlled },
    { isEditMode: true, onlyEdit: 'IPC_PROP' },
    ['ipc_properties'],
  ],
  ['of which only the notes are', started, { onlyEdit: 'NOTES' }, ['notes']],
])('shows of a stage %s what can be changed', async (_, changes, props, expected) => {
  // Labels of the parts of time inputs, left out because they would repeat within each duration.
  const parts = ['days', 'hours (0-23)', 'minutes (0-59)']
  expect((await placed(changes, props)).shown().filter(label => !parts.includes(label))).toEqual(expected)
})

// The last four cases use the same property without a value: it is refused before the start
// because its limits are missing, accepted while the stage runs, and refused again once the stage
// has an end, also inside a control.
it.each<[string, changes: Partial<StageInstance>, isEditMode: boolean, isValid: boolean]>([
  ['all pieces as scraps', { acceptableProductionScrapsPercentage: 100 }, false, true],
  ['more scraps than pieces', { acceptableProductionScrapsPercentage: 101 }, false, false],
  ['a speed with six decimals', { targetSpeed: 0.123456 }, false, true],
  ['a speed with seven', { targetSpeed: 0.1234567 }, false, false],
  ['limits that are missing where they are asked for', { properties: [property] }, false, false],
  ['a required value that is missing while it runs', { ...started, properties: [property] }, true, true],
  ['one that is missing at the end', { ...ended, properties: [property] }, true, false],
  ['one that is missing in a control', { ...ended, ...controlled }, true, false],
])('takes %s: %s', async (_, changes, isEditMode, expected) => {
  expect((await placed(changes, { isEditMode })).isValid()).toBe(expected)
})

it('offers the operators of the selected items', async () => {
  const operators = [
    { user: { id: 1, vrkId: 1, firstName: 'Anna', surname: 'Rossi' }, status: 'INACTIVE' },
  ] as unknown as StageInstance['operators']
  const { page, stage, isValid } = await placed({ operators }, { isSubInstance: true, businessUnitId: 5 })
  expect(isValid()).toBe(true)
  // As long as no items are selected, the operators of the business unit are requested.
  expect(getPrdOperators).toHaveBeenLastCalledWith(expect.anything(), [5])

  page.findComponent(StageItemsField).vm.$emit('update:modelValue', [{ id: 8, name: 'Bench', type: 'LINE' }])
  await flushPromises()
  // Selecting an item drops the operator chosen before, and the form is invalid until there is
  // another one.
  expect([stage.operators, isValid()]).toEqual([[], false])
  expect(getPrdOperators).toHaveBeenLastCalledWith(expect.anything(), [8])
})
