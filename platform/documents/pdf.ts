/*
 * Builds PDF files as raw bytes. text, box and cells each return a string of drawing operators,
 * and pdf joins those of each page, compresses them and sets them among numbered objects, followed
 * by a table of byte offsets. Positions come in as millimetres from the top left and pass through
 * points and at, while font sizes are already in points. wrap only measures and splits, so its
 * lines still have to be drawn with text.
 */
import { deflateSync } from 'node:zlib'

/** Millimetres of an A4 page, counted from its top left corner. */
export const paper = { width: 210, height: 297 }

/**
 * An inch has 25.4 mm and 72 points, so the paper width of 210 becomes 595.28.
 */
const points = (millimetres: number) => (millimetres * 72 / 25.4).toFixed(2)
/**
 * PDF counts y upwards from the bottom edge, so y = 0 becomes 841.89, the top of the page.
 */
const at = (x: number, y: number) => `${points(x)} ${points(paper.height - y)}`

/** The letters beyond Latin that the built-in fonts know by another code. */
const windowsCodes: Record<string, number> = { '€': 0x80, '‘': 0x91, '’': 0x92, '“': 0x93, '”': 0x94, '–': 0x96, '—': 0x97, '…': 0x85 }

/**
 * Brackets delimit a PDF string and the backslash escapes in it, so all three get a backslash in
 * front.
 */
const encoded = (text: string) => [...text].map((letter) => {
  const code = windowsCodes[letter] ?? letter.charCodeAt(0)
  // Letters the fonts lack, emoji among them, become one question mark, so each letter left fits
  // into one byte.
  return code < 256 ? String.fromCharCode(code) : '?'
}).join('').replace(/[\\()]/g, '\\$&')

export const text = (x: number, y: number, size: number, content: string, { bold = false, grey = 0 } = {}) =>
  `${grey} g BT /${bold ? 'Bold' : 'Plain'} ${size} Tf ${at(x, y)} Td (${encoded(content)}) Tj ET`

/**
 * The operator re starts at the lower left corner, hence y + height.
 */
export const box = (x: number, y: number, width: number, height: number, grey = 0) =>
  `${grey} g ${at(x, y + height)} ${points(width)} ${points(height)} re f`

/** Close enough for the built-in font: in parts of its size. */
const letterWidth = (letter: string) => /[iljtfrI.,:;'|!() -]/.test(letter) ? 0.31 : /[mwMW@%]/.test(letter) ? 0.88 : /[A-Z]/.test(letter) ? 0.7 : 0.56
const widthOf = (content: string, size: number) => [...content].reduce((width, letter) => width + letterWidth(letter), 0) * size * 25.4 / 72

/** Breaks a text into lines that fit into a width; what is longer than a line goes over its end. */
export const wrap = (content: string, size: number, width: number) => content.split(/\r?\n/).flatMap(paragraph =>
  paragraph.split(/\s+/).reduce<string[]>((lines, word) => {
    const longer = `${lines.at(-1) ?? ''} ${word}`.trim()
    // The first word always opens a line, even an empty one, so blank paragraphs survive as empty
    // lines.
    return lines.length && widthOf(longer, size) <= width ? [...lines.slice(0, -1), longer] : [...lines, word]
  }, []))

/** A square picture of dark and light cells. */
export function cells(x: number, y: number, side: number, rows: boolean[][]) {
  const width = rows[0]!.length
  // In an image mask the 0 bits are painted, so light cells set theirs, from the highest bit down:
  // dark, light, dark gives 0x40.
  const bytes = rows.map(row => Array.from({ length: Math.ceil(width / 8) }, (_, byte) =>
    row.slice(byte * 8, byte * 8 + 8).reduce((value, dark, bit) => dark ? value : value | 0x80 >> bit, 0)))
  return `q 0 g ${points(side)} 0 0 ${points(side)} ${at(x, y + side)} cm BI /W ${width} /H ${rows.length} /IM true /BPC 1 /F /AHx ID `
    + `${Buffer.from(bytes.flat()).toString('hex')}> EI Q`
}

/** A PDF file of A4 pages, each a list of what is drawn on it. */
export function pdf(title: string, pages: string[][]): Buffer {
  const font = (name: string) => `<< /Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding >>`
  // Objects 1 to 5 are the fixed ones below; each page then takes two numbers, 6 and 7, 8 and 9,
  // so the order of pushing must match these references.
  const firstPage = 6
  const objects: (string | Buffer)[] = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${firstPage + index * 2} 0 R`).join(' ')}] >>`,
    font('Helvetica'),
    font('Helvetica-Bold'),
    `<< /Title (${encoded(title)}) >>`,
  ]
  pages.forEach((drawn, index) => {
    // Latin-1 keeps one byte per letter; UTF-8 would turn codes from 0x80 up into two.
    const content = deflateSync(Buffer.from(drawn.join('\n'), 'latin1'))
    objects.push(
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${points(paper.width)} ${points(paper.height)}] `
      + `/Resources << /Font << /Plain 3 0 R /Bold 4 0 R >> >> /Contents ${firstPage + index * 2 + 1} 0 R >>`,
      Buffer.concat([
        Buffer.from(`<< /Length ${content.length} /Filter /FlateDecode >>\nstream\n`), content, Buffer.from('\nendstream'),
      ]),
    )
  })

  const parts = [Buffer.from('%PDF-1.4\n')]
  let length = parts[0]!.length
  const starts = objects.map((object, index) => {
    const start = length
    const content = typeof object === 'string' ? Buffer.from(object, 'latin1') : object
    const part = Buffer.concat([Buffer.from(`${index + 1} 0 obj\n`), content, Buffer.from('\nendobj\n')])
    parts.push(part)
    length += part.length
    return start
  })
  // Each entry must be 20 bytes long, line break included, hence the padding and the trailing
  // spaces.
  parts.push(Buffer.from([
    'xref', `0 ${objects.length + 1}`, '0000000000 65535 f ', ...starts.map(start => `${String(start).padStart(10, '0')} 00000 n `),
    'trailer', `<< /Size ${objects.length + 1} /Root 1 0 R /Info 5 0 R >>`, 'startxref', String(length), '%%EOF', '',
  ].join('\n')))
  return Buffer.concat(parts)
}
