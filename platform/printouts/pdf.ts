import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Font } from 'fontkit'
import type PDFDocument from 'pdfkit'

/** An A4 page in millimetres. All coordinates are in millimetres from its top left corner. */
export const paper = { width: 210, height: 297 }

/** A function that draws something on a page. */
export type Drawn = (page: PDFKit.PDFDocument) => void

const load = createRequire(import.meta.url)
function openTools() {
  const { create } = load('fontkit') as typeof import('fontkit')
  const font = (name: string) => create(readFileSync(load.resolve(`@expo-google-fonts/ibm-plex-sans/${name}.ttf`))) as Font
  return {
    Document: load('pdfkit') as typeof PDFDocument,
    plain: font('400Regular/IBMPlexSans_400Regular'),
    bold: font('700Bold/IBMPlexSans_700Bold'),
  }
}
let opened: ReturnType<typeof openTools> | undefined
/** The PDF library and the fonts, loaded with the first page and then cached: loading a font takes longer than printing a page. */
const tools = () => (opened ??= openTools())

const points = (millimetres: number) => (millimetres * 72) / 25.4
const ink = (grey: number): [number, number, number] => [grey * 255, grey * 255, grey * 255]

/** One line of text; `y` is its baseline. */
export const text =
  (x: number, y: number, size: number, content: string, { bold = false, grey = 0 } = {}): Drawn =>
  page =>
    void page
      .font(tools()[bold ? 'bold' : 'plain'] as never, size)
      .fillColor(ink(grey))
      .text(content, points(x), points(y), { lineBreak: false, baseline: 'alphabetic' })

export const box =
  (x: number, y: number, width: number, height: number, grey = 0): Drawn =>
  page =>
    void page.rect(points(x), points(y), points(width), points(height)).fill(ink(grey))

const widthOf = (content: string, size: number) => {
  const { plain } = tools()
  return (
    ((plain.glyphsForString(content).reduce((width, { advanceWidth }) => width + advanceWidth, 0) / plain.unitsPerEm) * size * 25.4) / 72
  )
}

/** Wraps a text to lines of a width. A single word that is too long overflows. */
export const wrap = (content: string, size: number, width: number) =>
  content.split(/\r?\n/).flatMap(paragraph =>
    paragraph.split(/\s+/).reduce<string[]>((lines, word) => {
      const longer = `${lines.at(-1) ?? ''} ${word}`.trim()
      return lines.length && widthOf(longer, size) <= width ? [...lines.slice(0, -1), longer] : [...lines, word]
    }, []),
  )

/** The dark cells as rectangles in PDF path syntax, with a cell as the unit of length. */
function rectanglesOf(rows: boolean[][]) {
  let drawn = ''
  rows.forEach((row, y) => {
    for (let x = 0; x < row.length; x += 1) {
      const start = x
      while (row[x]) x += 1
      if (x > start) drawn += `${start} ${y} ${x - start} 1 re `
    }
  })
  return drawn
}

/** A square of dark and light cells, such as a QR code. It is filled as a single path, so that no gaps show between the cells. */
export const cells =
  (x: number, y: number, side: number, rows: boolean[][]): Drawn =>
  page => {
    const cell = points(side) / rows.length
    page.save().transform(cell, 0, 0, cell, points(x), points(y)).addContent(rectanglesOf(rows)).fill(ink(0)).restore()
  }

/** Creates a PDF of A4 pages; each page is a list of drawing functions. */
export function pdf(title: string, pages: Drawn[][]): Buffer {
  const document = new (tools().Document)({ size: 'A4', margin: 0, autoFirstPage: false, info: { Title: title } })
  for (const drawn of pages) {
    document.addPage()
    for (const draw of drawn) draw(document)
  }
  document.end()
  return document.read() as Buffer
}
