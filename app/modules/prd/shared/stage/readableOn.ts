/** Of which one is always legible. */
const inks = { light: '#ffffff', dark: '#17303a' } as const

/** By the formula of the accessibility guidelines, from 0 for black to 1 for white. */
function luminance(color: string) {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map(start => {
    const share = Number.parseInt(color.slice(start, start + 2), 16) / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** The colour for large letters on a `#rrggbb` of the user's choice: white wherever that can be read. */
export const readableOn = (color: string) => (1.05 / (luminance(color) + 0.05) >= 3 ? inks.light : inks.dark)
