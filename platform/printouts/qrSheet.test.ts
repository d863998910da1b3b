// @vitest-environment node
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { createCanvas } from '@napi-rs/canvas'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { pdf, text, wrap } from './pdf.ts'
import { qrSheet } from './qrSheet.ts'

/**
 * The reader gets its WebAssembly binary from the installed package, so it needn't fetch it. This
 * has to be set before the first decoding.
 */
const wasm = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
// Copying gives the bytes an ArrayBuffer of their own, as that of a Node buffer may be larger than
// its content.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** Renders the first page as an image, by default at the resolution of an ordinary printer. */
async function print(sheet: Buffer, dotsPerInch = 300) {
  const page = await (await getDocument({ data: new Uint8Array(sheet), verbosity: 0 }).promise).getPage(1)
  // PDF units are 1/72 inch, so at 300 dots per inch an A4 page becomes about 2480 pixels wide.
  const viewport = page.getViewport({ scale: dotsPerInch / 72 })
  const canvas = createCanvas(viewport.width, viewport.height)
  await page.render({ canvas: canvas as never, viewport }).promise
  return canvas.getContext('2d').getImageData(0, 0, canvas.width, canvas.height)
}
/** Decodes all QR codes on the first page. */
const read = async (sheet: Buffer) =>
  (await readBarcodes((await print(sheet)) as never, { formats: ['QRCode'], tryHarder: true, maxNumberOfSymbols: 255 })).map(
    ({ text }) => text,
  )

// The sizes cover both layouts: up to 50 mm the marker fits beside the code, while at 130 mm the
// pair would need 266 of 186 mm and is stacked.
it.each(
  [10, 20, 50, 130].flatMap(side => [
    { side, marker: false },
    { side, marker: true },
  ]),
)(
  'a printed code of $side mm can be read back, marker: $marker',
  async ({ side, marker }) => {
    expect(await read(qrSheet([{ name: 'Lathe TR-40', code: 'vorkanta-ACME7-10042' }], side, marker))).toEqual(['vorkanta-ACME7-10042'])
  },
  30_000,
)

it('prints the letters of all names and units that a plant has', async () => {
  const printed = async (letter: string) =>
    Buffer.from((await print(pdf('Letter', [[text(20, 40, 40, letter)]]), 36)).data).toString('base64')
  // The last two entries are references: a code point without a glyph, and a blank. A letter that
  // is drawn like either of them makes the set smaller.
  const pictures = await Promise.all([...'ŁóźȘțěőğß≤≥±°μΩØ€–’→Ж', '\u{10ffff}', ' '].map(printed))
  // If a glyph were missing in the font, its replacement would appear more than once.
  expect(new Set(pictures).size).toBe(pictures.length)
})

it('breaks a text where its line is full', () => {
  const lines = wrap('Łódź '.repeat(60).trim(), 10, 80)
  expect(new Set(lines.slice(0, -1).map(({ length }) => length)).size).toBe(1)
  // Breaking after every word would also give equal lengths, but of only 4 characters.
  expect(lines[0]!.length).toBeGreaterThan(35)
  expect(wrap('a\n\nb', 10, 80)).toEqual(['a', '', 'b'])
})
