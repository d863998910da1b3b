/*
 * Mounts a map of 200 markers if the query is exactly `?map`, and otherwise a chart of fetched
 * values. Either way `window.change` is set last, as the sign that the page is ready; it makes one
 * change and sets marks before it and after its painting. The chart also stores how long it took
 * to open.
 */
import type { Marker, PropertyChartData, PropertyState } from '../../../app/modules/tel/records'
import { Quasar } from 'quasar'
import { createApp, h } from 'vue'
import { iconMapFn } from '@/core/icons/registry'
import { defaultMarkerStyle } from '@/modules/tel/maps/markers'
import MapView from '@/modules/tel/maps/MapView.vue'
import { useLatestValues } from '@/modules/tel/maps/useLatestValues'
import SeriesChart from '@/modules/tel/shared/charts/SeriesChart.vue'
import { t } from '../../../app/core/texts/translationsService'
import '@/core/icons/icons'
import '@/styles/quasar.sass'
import '@/styles/base.css'

declare global {
  interface Window {
    /** Milliseconds from the request until the chart is painted. */
    opened?: number
    /** Zooms the chart, or shows new values. */
    change: (step: number) => Promise<void>
  }
}

/**
 * Frame callbacks run before their frame is painted, so only the second one shows that the first
 * frame is done. The timeout then leaves the task of the second.
 */
const painted = () => new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve))))
async function marked(change: () => unknown) {
  performance.mark('changed')
  await change()
  await painted()
  performance.mark('painted')
}

function mount(draw: () => unknown) {
  const app = createApp({ render: draw }).use(Quasar, {})
  // `$q` exists only after `use(Quasar)`, and both properties have to be set before `mount`
  // renders the components.
  app.config.globalProperties.$t = t
  app.config.globalProperties.$q.iconMapFn = iconMapFn
  app.mount('#app')
}

async function showChart() {
  const start = performance.now()
  const answer = await fetch('./values.json')
  const data = (await answer.json()) as PropertyChartData
  mount(() => h('div', { style: 'width: 1200px' }, h(SeriesChart, { data })))
  // Looks once per frame, since the canvas may be added later than `mount` returns.
  while (!document.querySelector('canvas')) await new Promise(requestAnimationFrame)
  await painted()
  window.opened = performance.now() - start

  const grips = document.querySelectorAll('[role=slider]')
  const press = (grip: number, key: string) => grips[grip]!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  // Shows the whole series first, then zooms in.
  press(0, 'Home')
  // Even steps press the right arrow on the first grip, odd ones the left arrow on the second. So
  // 30 steps give each grip 15 presses.
  window.change = step => marked(() => press(step % 2, step % 2 ? 'ArrowLeft' : 'ArrowRight'))
}

function showMap() {
  // Places the markers in rows of 20, 600 apart: number 45 is in row 2, column 5, so at `lat` 3000
  // - 1200 = 1800 and `lng` 3000 - 5700 = -2700.
  const markers = Array.from(
    { length: 200 },
    (_, index) =>
      ({
        id: `${index}`,
        item: { id: index, name: `Machine ${index}` },
        property: { id: index, name: 'Temperature', type: 'NUMERIC' },
        viewMode: defaultMarkerStyle,
        thresholdColor: true,
        lat: 3000 - Math.floor(index / 20) * 600,
        lng: (index % 20) * 600 - 5700,
      }) as unknown as Marker,
  )
  const thresholds = [{ description: 'High', min: 60, max: null, color: '#EC407A' }]
  // Values run from 50.25 to 69.25 and move by 3 with each step, so some cross the threshold of
  // 60: marker 1 has 57.25 at step 0 and 60.25 at step 1.
  const statesAt = (step: number) =>
    markers.map(({ property }, index): PropertyState => ({
      id: property.id,
      latest: { value: 50 + ((index * 7 + step * 3) % 20) + 0.25, timestamp: Date.now() },
      thresholds,
    }))
  const { latestValues, applyLatest } = useLatestValues()
  void applyLatest(statesAt(0))
  mount(() => h(MapView, { name: 'Hall', imageId: null, markers, latestValues, style: 'width: 1900px; height: 1000px' }))
  window.change = step => {
    // Created before the first mark, so that only applying and painting the states is measured.
    const next = statesAt(step)
    return marked(() => applyLatest(next))
  }
}

if (location.search === '?map') showMap()
else await showChart()
