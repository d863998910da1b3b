import { cells, type Drawn, paper, pdf, text } from './pdf.ts'
import { qrCode } from './qrCode.ts'

const margin = 12
const gap = 6
const caption = 5

/** The AR marker beside a QR code, which the camera tracks. It looks different in each rotation. */
const marker = ['11111111', '11111111', '11011111', '11011111', '11000011', '11100011', '11111111', '11111111'].map(row =>
  [...row].map(cell => cell === '1'),
)

/** A PDF of QR codes with their names, for printing; `side` is the width of a code in millimetres. */
export function qrSheet(codes: { name: string; code: string }[], side: number, withMarker: boolean) {
  const usable = { width: paper.width - 2 * margin, height: paper.height - 2 * margin }
  const pair = side * 2 + gap
  // Large codes are placed below their marker, since both don't fit beside each other.
  const beside = withMarker && pair <= usable.width
  const below = withMarker && !beside
  const width = beside ? pair : side
  const height = (below ? side * 2 + gap : side) + caption
  const columns = Math.max(1, Math.floor((usable.width + gap) / (width + gap)))
  const rows = Math.max(1, Math.floor((usable.height + gap) / (height + gap)))

  const pages: Drawn[][] = []
  codes.forEach(({ name, code }, index) => {
    const place = index % (columns * rows)
    if (place === 0) pages.push([])
    const x = margin + (place % columns) * (width + gap)
    const y = margin + Math.floor(place / columns) * (height + gap)
    pages
      .at(-1)!
      .push(
        ...(withMarker ? [cells(x, y, side, marker)] : []),
        cells(x + width - side, y + height - caption - side, side, qrCode(code)),
        text(x, y + height - 1, 7, name.slice(0, Math.max(6, Math.floor(width / 1.4)))),
      )
  })
  return pdf('QR codes', pages.length ? pages : [[]])
}
