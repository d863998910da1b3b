/*
 * Mounts production charts and gives `window` two functions to drive them: `prepare` creates the
 * next data, and `reload` hands it to the refs that the charts read, between two marks. The two
 * have to alternate, because a repeated `reload` assigns the same arrays, which renders nothing.
 */
import type { Sampling } from '../../../app/modules/prd/records'
import { Quasar } from 'quasar'
import { createApp, type FunctionalComponent, h, shallowRef } from 'vue'
import { iconMapFn } from '@/core/icons/registry'
import ProductionChart from '@/modules/prd/shared/charts/ProductionChart.vue'
import { t } from '../../../app/core/texts/translationsService'
import '@/core/icons/icons'
import '@/styles/quasar.sass'
import '@/styles/base.css'

declare global {
  interface Window {
    /** Creates the data of the next reload. */
    prepare: () => void
    reload: () => Promise<void>
  }
}

/** `?cards=60` shows 60 minimal charts instead of a complete one. */
const cards = Number(new URLSearchParams(location.search).get('cards'))
/**
 * Without the parameter, `cards` is `Number(null)`, so 0, which selects the long series.
 */
const length = cards ? 500 : 20_000
const start = Date.UTC(2024, 0, 8)
let reloads = 0

/** One value per second; all of them increase with each reload. */
const samplings = () =>
  Array.from(
    { length },
    (_, index) =>
      ({
        id: index,
        stageId: 1,
        timestamp: start + index * 1000,
        source: 'SENSOR',
        valid: true,
        lastModifiedValue: Math.floor(index * (0.9 + reloads / 1000)),
        expectedValue: index,
      }) as unknown as Sampling,
  )
const lists = () => Array.from({ length: cards || 1 }, samplings)

/**
 * Shallow refs react only to a new list, so Vue doesn't track thousands of single records.
 */
const shown = lists().map(list => shallowRef(list))
let newest = lists()
window.prepare = () => {
  // Raises the values of the lists created next: the one at index 15,005 is 13,519 after the first
  // call and 13,534 after the second.
  reloads++
  newest = lists()
}
/** Each record is a separate response, and so a separate task. */
window.reload = async () => {
  performance.mark('answered')
  for (const [index, list] of shown.entries()) {
    list.value = newest[index]!
    // Ends the task, so that Vue renders this chart before the next list is assigned.
    await new Promise(resolve => setTimeout(resolve))
  }
  await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve))))
  performance.mark('painted')
}

/**
 * Reads the ref in its own rendering, so a new list renders one chart again and not the whole app.
 */
const Chart: FunctionalComponent<{ list: { value: Sampling[] } }> = ({ list: { value: values } }) =>
  h(
    'div',
    { style: cards ? 'width: 260px; height: 120px' : 'width: 1100px' },
    h(ProductionChart, {
      values,
      full: cards > 0,
      now: start + length * 1000,
      totalValue: length,
      ipcOccurences: 3,
      graphColor: '#27ae60',
    }),
  )
const app = createApp({
  render: () =>
    h(
      'main',
      { style: 'display: flex; flex-wrap: wrap' },
      shown.map(list => h(Chart, { list })),
    ),
}).use(Quasar, {})
app.config.globalProperties.$t = t
app.config.globalProperties.$q.iconMapFn = iconMapFn
app.mount('#app')
