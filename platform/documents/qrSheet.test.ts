// @vitest-environment node
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { createCanvas } from '@napi-rs/canvas'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, it } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { qrSheet } from './qrSheet.ts'

const wasm = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
// Copying into a new Uint8Array gives a buffer that holds exactly the file, whereas a Buffer may
// be a view into a larger one.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** What a camera sees of the first page, at the resolution of a plain printer. */
async function read(sheet: Buffer) {
  const page = await (await getDocument({ data: new Uint8Array(sheet), verbosity: 0 }).promise).getPage(1)
  // At scale 1 a pixel is a point, 1/72 inch, so this draws 300 pixels per inch, about 2480 across
  // an A4 page.
  const viewport = page.getViewport({ scale: 300 / 72 })
  const canvas = createCanvas(viewport.width, viewport.height)
  await page.render({ canvas: canvas as never, viewport }).promise
  const picture = canvas.getContext('2d').getImageData(0, 0, canvas.width, canvas.height)
  return (await readBarcodes(picture as never, { formats: ['QRCode'], tryHarder: true, maxNumberOfSymbols: 255 })).map(({ text }) => text)
}

it.each([10, 20, 50, 130].flatMap(side => [{ side, marker: false }, { side, marker: true }]))('a printed code of $side mm can be read back, marker: $marker', async ({ side, marker }) => {
  // The whole list is compared, so the test also fails when a second code is found on the page,
  // not just when the one expected is unreadable.
  expect(await read(qrSheet([{ name: 'Lathe TR-40', code: 'vorkanta-ACME7-10042' }], side, marker))).toEqual(['vorkanta-ACME7-10042'])
}, 30_000)
