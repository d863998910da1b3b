/** Draws QR codes of one size (version 3, correction M), which takes texts of up to 42 characters. */
const size = 29
const dataLength = 44
const correctionLength = 26

/** Powers of 2 in the field that the correction is computed in. */
const powers: number[] = [1]
while (powers.length < 255) {
  const doubled = powers.at(-1)! * 2
  powers.push(doubled > 255 ? doubled ^ 0x11d : doubled)
}
const exponents: number[] = []
powers.forEach((power, exponent) => { exponents[power] = exponent })
const product = (one: number, other: number) =>
  one && other ? powers[(exponents[one]! + exponents[other]!) % 255]! : 0

/** Multiplies (x + 1)(x + 2)(x + 4)…; the leading 1 is left out. */
const generator = powers.slice(0, correctionLength).reduce((factors, root) =>
  factors.map((factor, index) => product(factor, root) ^ (factors[index + 1] ?? 0)), [...Array<number>(correctionLength - 1).fill(0), 1])

function correctionOf(data: number[]) {
  let rest = Array<number>(correctionLength).fill(0)
  for (const byte of data) {
    const factor = byte ^ rest[0]!
    rest = [...rest.slice(1), 0].map((value, index) => value ^ product(generator[index]!, factor))
  }
  return rest
}

const bitsOf = (value: number, length: number) => Array.from({ length }, (_, index) => value >> (length - 1 - index) & 1)

function codewordsOf(text: string) {
  const bytes = [...Buffer.from(text, 'latin1')]
  if (bytes.length > dataLength - 2) throw new Error(`Too long for a QR code: ${text}`)
  const bits = [...bitsOf(4, 4), ...bitsOf(bytes.length, 8), ...bytes.flatMap(byte => bitsOf(byte, 8)), ...bitsOf(0, 4)]
  const data = Array.from({ length: bits.length / 8 }, (_, index) => parseInt(bits.slice(index * 8, index * 8 + 8).join(''), 2))
  while (data.length < dataLength) data.push((data.length - bytes.length) % 2 ? 0x11 : 0xec)
  return [...data, ...correctionOf(data)]
}

/** Distance from the middle of a pattern made of square rings. */
const ring = (x: number, y: number, middleX: number, middleY: number) => Math.max(Math.abs(x - middleX), Math.abs(y - middleY))

/** The parts that are the same in every code; nothing where the text goes. */
function patternAt(x: number, y: number): boolean | undefined {
  for (const [middleX, middleY] of [[3, 3], [size - 4, 3], [3, size - 4]] as const) {
    const distance = ring(x, y, middleX, middleY)
    if (distance <= 4) return distance !== 2 && distance !== 4
  }
  if (ring(x, y, 22, 22) <= 2) return ring(x, y, 22, 22) !== 1
  if (x === 6 || y === 6) return (x + y) % 2 === 0
  return undefined
}

/** Names the correction level and the mask, twice. */
const format = [...'101010000010010'].map(Number).reverse()
const formatPlaces: [number, number, number][] = format.flatMap((bit, index): [number, number, number][] => [
  index < 8 ? [8, index < 6 ? index : index + 1, bit] : [index === 8 ? 7 : 14 - index, 8, bit],
  index < 8 ? [size - 1 - index, 8, bit] : [8, size - 15 + index, bit],
])

const frame = Array.from({ length: size }, (_, y) => Array.from({ length: size }, (_, x) => patternAt(x, y)))
for (const [x, y, bit] of [...formatPlaces, [8, size - 8, 1] as const]) frame[y]![x] = bit === 1

/** Rows of dark and light squares. */
export function qrCode(text: string): boolean[][] {
  const cells = frame.map(row => [...row])
  const bits = codewordsOf(text).flatMap(word => bitsOf(word, 8))
  let upwards = true
  // The text winds through pairs of columns from the right, past the upright line of the pattern.
  for (let right = size - 1; right > 0; right -= right === 8 ? 3 : 2) {
    for (let step = 0; step < size; step += 1) {
      const y = upwards ? size - 1 - step : step
      for (const x of [right, right - 1]) {
        if (cells[y]![x] === undefined) cells[y]![x] = ((bits.shift() ?? 0) === 1) !== ((x + y) % 2 === 0)
      }
    }
    upwards = !upwards
  }
  return cells.map(row => row.map(Boolean))
}

export function qrPicture(text: string) {
  const squares = qrCode(text).flatMap((row, y) => row.flatMap((dark, x) => dark ? `M${x + 4} ${y + 4}h1v1h-1z` : []))
  const whole = size + 8
  return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${whole} ${whole}" width="370" height="370" shape-rendering="crispEdges">`
    + `<rect width="${whole}" height="${whole}" fill="#fff"/><path d="${squares.join('')}"/></svg>`)
}
