/*
 * Mounts the program's chart component in an otherwise empty page and has `time` measure it
 * through `draw`, which replaces the points and waits for the chart.
 */
import type { Series } from './series.ts'
import { Quasar } from 'quasar'
import { createApp, h, nextTick, shallowRef } from 'vue'
import TimeLineChart from '@/components/charts/TimeLineChart.vue'
import { t } from '../../../app/core/texts/translationsService'
import { time } from './clock.ts'

/**
 * Shallow, so Vue reacts to a new array without wrapping its 100,000 points in proxies.
 */
const points = shallowRef<Series>([])
const chart = () =>
  points.value.length
  && h(TimeLineChart, {
    title: 'Temperature',
    axesTitle: 'Temperature',
    points: points.value,
    style: 'width: 1200px; --chart-height: 500px',
  })
const app = createApp({ render: chart }).use(Quasar, {})
app.config.globalProperties.$t = t
app.mount(document.body.appendChild(document.createElement('div')))

async function draw(series: Series) {
  points.value = series
  await nextTick()
  // The first chart waits for the lazily loaded library.
  while (!document.querySelector('canvas')) await new Promise(requestAnimationFrame)
}

await time(draw)
