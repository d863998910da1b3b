/** The page's own rules; those of another origin can't be read. */
const rules = () =>
  [...document.styleSheets]
    .flatMap(sheet => [...sheet.cssRules])
    .map(({ cssText }) => cssText)
    .join('\n')

/** Sensors send what no XML may hold, and a single such character would leave nothing to draw. */
const forbidden = /[^\t\n\r\u{20}-\u{D7FF}\u{E000}-\u{FFFD}\u{10000}-\u{10FFFF}]/gu

/**
 * Draws an element of the page, as it is laid out there, on a canvas as wide as it is; what is longer than the canvas is drawn smaller.
 * Gives the way to put the drawing there: by the time it is ready, something else may have to be seen.
 * What it shows has to lie in the page itself, such as drawings and a font as data: nothing is loaded for it.
 */
export function elementPicture(element: HTMLElement, canvas: HTMLCanvasElement) {
  const context = canvas.getContext('2d')!
  const markup = new XMLSerializer()
  const style = document.createElement('style')
  style.textContent = rules()
  const styles = markup.serializeToString(style)

  return async () => {
    const { offsetWidth: width, offsetHeight: height } = element
    // One of its own each time: a new address would break off a drawing that is still under way.
    const picture = new Image()
    picture.src = `data:image/svg+xml,${encodeURIComponent(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">`
        + `<foreignObject width="100%" height="100%">${styles}${markup.serializeToString(element).replace(forbidden, '\uFFFD')}</foreignObject></svg>`,
    )}`
    await picture.decode()
    return () => {
      const scale = Math.min(canvas.width / width, canvas.height / height)
      context.clearRect(0, 0, canvas.width, canvas.height)
      context.drawImage(picture, (canvas.width - width * scale) / 2, 0, width * scale, height * scale)
    }
  }
}
