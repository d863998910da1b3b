/*
 * Composes a PNG of a chart from three layers on one canvas: the title, the drawing made by
 * ECharts and a legend written by hand. The legend is measured first, because its number of rows
 * decides the height of the canvas. savePicture then encodes the canvas and passes it to saveFile.
 */
import { tIfKnown } from '@/core/texts/translationsService'
import { type Chart, drawnOption, font, ink, textStyle } from './chart'
import { saveFile } from './chartFiles'
import { init } from './echarts'

/** Fixed width, large enough for printing. */
const width = 1200
const height = 640
const scale = 2
const margin = 32
const headHeight = 72
const rowHeight = 26
const legendTop = headHeight + height + 12

/** Arranges the legend in centred rows. */
function legendRows(pen: CanvasRenderingContext2D, legend: NonNullable<Chart['legend']>) {
  const rows: { width: number; entries: { x: number; name: string; color: string; isColumn: boolean }[] }[] = []
  for (const { label, color, type } of legend) {
    const name = tIfKnown(label)
    // The text begins 20 after the start of its entry, behind the mark; the other 24 are the gap
    // to the next entry.
    const taken = pen.measureText(name).width + 44
    let row = rows.at(-1)
    // A row holds up to 1200 - 64 = 1136. An entry wider than that still gets a row of its own.
    if (!row || row.width + taken > width - 2 * margin) rows.push((row = { width: 0, entries: [] }))
    row.entries.push({ x: row.width, name, color, isColumn: type === 'column' })
    row.width += taken
  }
  return rows
}

/** Draws a chart with its title and legend on a canvas, for export. */
export function drawPicture(title: string, chart: Chart): HTMLCanvasElement {
  const picture = document.createElement('canvas')
  const pen = picture.getContext('2d')!
  const legendFont = `13px ${font}`
  pen.font = legendFont
  const rows = legendRows(pen, chart.legend ?? [])

  // Setting the size of a canvas resets its context, so scale, fonts and colours have to be set
  // after this. Without a legend the height is (724 + 0 + 32) * 2 = 1512 pixels.
  picture.width = width * scale
  picture.height = (legendTop + rows.length * rowHeight + margin) * scale
  pen.scale(scale, scale)
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, picture.width, picture.height)
  pen.fillStyle = ink
  pen.textBaseline = 'middle'
  pen.textAlign = 'center'
  pen.font = `600 18px ${font}`
  pen.fillText(title, width / 2, headHeight / 2, width - 2 * margin)

  // The element is not in the page and has no size to measure, so width and height are given. With
  // the same pixel ratio as the picture, the 2272 x 1280 pixels are copied without resampling.
  const drawing = init(document.createElement('div'), null, {
    renderer: 'canvas',
    width: width - 2 * margin,
    height,
    devicePixelRatio: scale,
  })
  drawing.setOption(drawnOption(chart))
  pen.drawImage(drawing.renderToCanvas(), margin, headHeight, width - 2 * margin, height)
  drawing.dispose()

  pen.font = legendFont
  pen.textAlign = 'left'
  for (const [index, row] of rows.entries()) {
    const y = legendTop + (index + 0.5) * rowHeight
    const start = (width - row.width) / 2
    for (const { x, name, color, isColumn } of row.entries) {
      pen.fillStyle = color
      if (isColumn) pen.fillRect(start + x, y - 6, 12, 12)
      else pen.fillRect(start + x - 2, y - 1, 16, 2)
      pen.fillStyle = textStyle.color
      pen.fillText(name, start + x + 20, y)
    }
  }
  return picture
}

export async function savePicture(title: string, chart: Chart) {
  const picture = await new Promise<Blob | null>(resolve => drawPicture(title, chart).toBlob(resolve))
  // toBlob reports a failure with null instead of throwing.
  if (!picture) throw new Error('The browser could not draw the picture of the chart')
  saveFile(`${chart.table().fileName}.png`, picture)
}
