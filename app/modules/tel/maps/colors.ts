const hexOf = (part: string) => Math.min(255, Number(part)).toString(16).padStart(2, '0')

/** Converts a colour for the browser's colour picker; black if it can't be converted. */
export function toHex(color: string): string {
  const [, red, green, blue] = /^rgba?\(\s*(\d+)[\s,]+(\d+)[\s,]+(\d+)/.exec(color) ?? []
  if (red && green && blue) return `#${hexOf(red)}${hexOf(green)}${hexOf(blue)}`
  if (/^#[\da-f]{3}$/i.test(color)) return color.replace(/[\da-f]/gi, '$&$&').toLowerCase()
  return /^#[\da-f]{6}$/i.test(color) ? color.toLowerCase() : '#000000'
}

/** Colours are stored in this format. */
export const toRgb = (hex: string) => `rgb(${[1, 3, 5].map(start => parseInt(hex.slice(start, start + 2), 16)).join(', ')})`
