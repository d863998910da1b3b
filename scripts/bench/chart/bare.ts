/*
 * Draws the series on a plain canvas without any library, as the yardstick for the program's own
 * chart. `time` calls `draw` first with the fetched series and then with new ones, and records how
 * long that takes. Each call clears the canvas and computes its scales anew, so nothing carries
 * over but the canvas and its pen.
 */
import { time } from './clock.ts'
import type { Series } from './series.ts'

const width = 1200
const height = 500
const margin = { left: 50, right: 10, top: 10, bottom: 30 }

const canvas = document.querySelector('canvas')!
canvas.width = width
canvas.height = height
const pen = canvas.getContext('2d')!
pen.font = '12px sans-serif'

/** Draws a vertical line per pixel column, ten grid lines with labels, and the hours. */
function draw(series: Series) {
  const since = series[0]!.timestamp
  const until = series.at(-1)!.timestamp
  const columns = width - margin.left - margin.right
  const lows = new Float64Array(columns).fill(Infinity)
  const highs = new Float64Array(columns).fill(-Infinity)
  for (const { timestamp, value } of series) {
    // The last point would land in column 1140, one past the end, and is put into column 1139.
    const column = Math.min(Math.floor(((timestamp - since) / (until - since)) * columns), columns - 1)
    if (value < lows[column]!) lows[column] = value
    if (value > highs[column]!) highs[column] = value
  }
  // The scale widens to whole tens: values from 43 to 251 give an axis from 40 to 260.
  const low = Math.floor(lows.reduce((one, other) => Math.min(one, other)) / 10) * 10
  const high = Math.ceil(highs.reduce((one, other) => Math.max(one, other)) / 10) * 10
  const yOf = (value: number) => height - margin.bottom - ((value - low) / (high - low)) * (height - margin.top - margin.bottom)

  pen.clearRect(0, 0, width, height)
  pen.strokeStyle = '#dde5e8'
  pen.beginPath()
  for (let line = 0; line <= 10; line++) {
    const value = low + ((high - low) * line) / 10
    pen.fillText(value.toFixed(0), 10, yOf(value) + 4)
    pen.moveTo(margin.left, yOf(value))
    pen.lineTo(width - margin.right, yOf(value))
  }
  pen.stroke()
  for (let hour = 0; hour < 24; hour += 2) pen.fillText(`${hour}:00`, margin.left + (columns * hour) / 24, height - 10)

  pen.strokeStyle = '#00546a'
  pen.beginPath()
  for (let column = 0; column < columns; column++) {
    // Lowest and highest value per column keep a peak visible that lasts for a single point.
    pen.lineTo(margin.left + column, yOf(lows[column]!))
    pen.lineTo(margin.left + column, yOf(highs[column]!))
  }
  pen.stroke()
}

await time(draw)
