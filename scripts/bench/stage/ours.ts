import type { Sampling } from '../../../app/modules/prd/records'
import { Quasar } from 'quasar'
import { createApp, h, nextTick, shallowRef } from 'vue'
import ProductionChart from '@/modules/prd/shared/charts/ProductionChart.vue'
import { t } from '../../../app/core/texts/translationsService'

declare global {
  interface Window {
    /** How long each reload kept the page busy. */
    reloads?: { stage: number[], cards: number[] }
  }
}

const start = Date.UTC(2024, 0, 8)
/** Counts of every second, more with each reload. */
const samplings = (length: number, reload: number) => Array.from({ length }, (_, index) => ({
  id: index, stageId: 1, timestamp: start + index * 1000, source: 'SENSOR', valid: true,
  lastModifiedValue: Math.floor(index * (0.9 + reload / 1000)), expectedValue: index,
}) as unknown as Sampling)

const painted = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Shows as many charts as there are lists, and gives each a new list time after time. */
async function time(length: number, count: number, full: boolean) {
  const lists = (reload: number) => Array.from({ length: count }, () => samplings(length, reload))
  const values = shallowRef(lists(0))
  const app = createApp({
    render: () => values.value.map(list => h('div', { style: full ? 'display: inline-block; width: 260px; height: 120px' : 'width: 1100px' }, h(ProductionChart, {
      values: list, full, now: start + length * 1000, totalValue: length, ipcOccurences: 3, graphColor: '#27ae60',
    }))),
  }).use(Quasar, {})
  app.config.globalProperties.$t = t
  const box = document.body.appendChild(document.createElement('div'))
  app.mount(box)
  // The first chart waits for the drawing program.
  while (!box.querySelector(full ? 'path' : 'canvas')) await painted()

  const times: number[] = []
  for (let reload = 1; reload < 30; reload++) {
    const newest = lists(reload)
    await painted()
    const before = performance.now()
    values.value = newest
    await nextTick()
    // The browser works out the places of what has changed.
    void box.offsetHeight
    times.push(performance.now() - before)
  }
  app.unmount()
  return times
}

window.reloads = { stage: await time(20_000, 1, false), cards: await time(500, 60, true) }
