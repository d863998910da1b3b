/** One of these two is readable on any colour. */
const inks = { light: '#ffffff', dark: '#17303a' } as const

/** Relative luminance as defined by WCAG: 0 is black, 1 is white. */
function luminance(color: string) {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map(start => {
    const share = Number.parseInt(color.slice(start, start + 2), 16) / 255
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** Text colour for large type on a `#rrggbb` background; white if the contrast is at least 3:1. */
export const contrastColor = (color: string) => (1.05 / (luminance(color) + 0.05) >= 3 ? inks.light : inks.dark)
