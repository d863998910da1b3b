/*
 * Mounts the dialog with mocked services, chooses sensors in its two fields and saves through the
 * editor it hands to `EditorDialog`. Each case then compares the sensors sent to `setLineSensors`,
 * and checks that the answer of that call, not the choice itself, is emitted with `ok`.
 */
import type { Sensor } from '@/items/hubs/records'
import type { LineSensor, ProductionLine } from '../records'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { dialogKey } from '@/core/dialogs/dialogs'
import EditorDialog from '@/core/dialogs/EditorDialog.vue'
import { getAvailableSensors } from '@/items/hubs/HubsService'
import { getLineById, setLineSensors } from '../ProductionService'
import AssignLineSensorTypeDialog from './AssignLineSensorTypeDialog.vue'

vi.mock('@/items/hubs/HubsService')
vi.mock('../ProductionService')

/**
 * The index serves as the id, so `sensors(5)[id]` finds a sensor by its id. The speed tells two
 * sources apart: 1 for sensors already on the line, 5 for those offered as available.
 */
const sensors = (currentSamplingSpeed: number) =>
  ['Infeed', 'Outfeed', 'Rejects'].map((name, id) => ({ id, name, active: id < 2, currentSamplingSpeed })) as unknown as Sensor[]
const [, outfeed, rejects] = sensors(1)
const counting = (sensor: Sensor | undefined, productionSensorType: string) => ({ ...sensor, productionSensorType }) as LineSensor
/**
 * Good pieces have two entries here, sensors 2 and 1, and sensor 2 also counts the scraps. The
 * first case expects sensor 1 to stay for the good pieces and sensor 2 for the scraps.
 */
const present = [counting(rejects, 'GOOD_PIECES_COUNTER'), counting(outfeed, 'GOOD_PIECES_COUNTER'), counting(rejects, 'SCRAPS_COUNTER')]

type Choice = { id: unknown } | null
// For each field, `undefined` leaves it untouched, `null` empties it and a number picks the sensor
// with that id. An untouched field sends speed 1, a picked one speed 5, and an emptied one sends
// no entry.
it.each<[string, good: number | null | undefined, scraps: number | null | undefined, sent: [unknown, number, string][]]>([
  [
    'what is left as it was',
    undefined,
    undefined,
    [
      [1, 1, 'GOOD_PIECES_COUNTER'],
      [2, 1, 'SCRAPS_COUNTER'],
    ],
  ],
  [
    'another sensor with its speed',
    0,
    undefined,
    [
      [0, 5, 'GOOD_PIECES_COUNTER'],
      [2, 1, 'SCRAPS_COUNTER'],
    ],
  ],
  ['one that counts the scraps alone', null, 1, [[1, 5, 'SCRAPS_COUNTER']]],
  ['none at all', null, null, []],
])('saves %s', async (_, good, scraps, sent) => {
  vi.mocked(getAvailableSensors).mockResolvedValue({ results: sensors(5) })
  vi.mocked(getLineById).mockResolvedValue({ sensors: present } as ProductionLine)
  // The reset drops the calls of the previous case, as the check below accepts exactly one.
  vi.mocked(setLineSensors)
    .mockReset()
    .mockResolvedValue({ sensors: present.slice(0, 1) })
  const page = mount(AssignLineSensorTypeDialog, {
    props: { line: { id: 3 as never, name: 'Turning line' }, sensors: present },
    global: { plugins: [Quasar], provide: { [dialogKey as symbol]: { isOpen: true, setSaving: () => {} } } },
  })
  // Lets the mocked requests resolve before the fields are looked up.
  await flushPromises()

  const fields = page.findAllComponents({ name: 'QSelect' })
  const isDisabled = (field: number, id: number) => (fields[field]!.props('optionDisable') as (option: Choice) => boolean)({ id })
  // A sensor assigned to the other type is disabled; the selected one isn't.
  expect([0, 1, 2].map(id => [isDisabled(0, id), isDisabled(1, id)])).toEqual([
    [false, false],
    [false, true],
    [true, false],
  ])

  // The position in the array is that of the field: 0 for good pieces, 1 for scraps.
  for (const [field, id] of [good, scraps].entries()) {
    if (id !== undefined) fields[field]!.vm.$emit('update:modelValue', id === null ? null : sensors(5)[id])
  }
  await page.getComponent(EditorDialog).props('editor')!.save()
  expect(setLineSensors).toHaveBeenCalledExactlyOnceWith(
    3,
    sent.map(([id, samplingSpeed, productionSensorType]) => ({ id, samplingSpeed, productionSensorType })),
  )
  expect(page.emitted('ok')).toEqual([[present.slice(0, 1)]])
})
