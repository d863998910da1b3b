/*
 * Mounts DeltaTimeChart to test what it shares with other charts: the export button, which depends
 * on device and values, and the keyboard cursor. Drawing is asynchronous, so each test first polls
 * for the plot.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { beforeAll, expect, it, vi } from 'vitest'
import { browserDevice } from '@/device/browserDevice'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import DeltaTimeChart from './DeltaTimeChart.vue'

beforeAll(() => {
  // happy-dom has no layout, so all sizes would be 0.
  for (const side of ['clientWidth', 'clientHeight'] as const) vi.spyOn(HTMLElement.prototype, side, 'get').mockReturnValue(600)
})

// The last column is the expected number of buttons.
it.each([
  ['offers files in a browser', browserDevice, [{ po: 'PO-7', delta: 60_000 }], 1],
  ['has none to offer without values', browserDevice, [], 0],
  ['offers none on a phone', fakeDevice().device, [{ po: 'PO-7', delta: 60_000 }], 0],
])('%s', async (_, device, values, menus) => {
  replaceDevice(device)
  const chart = mount(DeltaTimeChart, {
    props: { title: 'PO time', since: '20240101', until: '20240131', values },
    global: { plugins: [Quasar] },
  })
  await expect.poll(() => chart.find('.chart-plot svg, .empty-note').exists()).toBe(true)
  // Gives a button time to appear, so that an expected 0 isn't just counted too early.
  await flushPromises()
  expect(chart.findAll('button')).toHaveLength(menus)
})

it('resets the keyboard cursor when there are fewer values', async () => {
  const valuesOf = (...orders: string[]) => orders.map(po => ({ po, delta: 0 }))
  const chart = mount(DeltaTimeChart, {
    props: { title: 'PO time', since: '20240101', until: '20240131', values: valuesOf('PO-7', 'PO-8', 'PO-9') },
    global: { plugins: [Quasar] },
  })
  await expect.poll(() => chart.find('.chart-plot svg').exists()).toBe(true)
  const goOn = () => chart.get('.chart-plot').trigger('keydown', { key: 'ArrowRight' })
  // Three steps through three values end at the last one, 'PO-9'.
  for (let step = 0; step < 3; step++) await goOn()
  expect(chart.get('[role=status]').text()).toContain('PO-9')
  // The cursor was on the third value, which a list of one doesn't have. After the reset, a single
  // key press has to reach 'PO-4'.
  await chart.setProps({ values: valuesOf('PO-4') })
  await goOn()
  expect(chart.get('[role=status]').text()).toContain('PO-4')
})
