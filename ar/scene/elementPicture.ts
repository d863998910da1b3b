/** CSS rules of the page; those of other origins can't be read. */
const rules = () =>
  [...document.styleSheets]
    .flatMap(sheet => [...sheet.cssRules])
    .map(({ cssText }) => cssText)
    .join('\n')

/** Characters that are invalid in XML. Values of sensors may contain them, and a single one would prevent the rendering. */
const forbidden = /[^\t\n\r\u{20}-\u{D7FF}\u{E000}-\u{FFFD}\u{10000}-\u{10FFFF}]/gu

/**
 * Renders an HTML element on a canvas of the same width (as SVG with a `foreignObject`), scaled down if it is higher.
 * Resolves to a function that does the final drawing, so that the caller can skip an outdated one.
 * Images and fonts have to be inline, since the browser doesn't load anything for it.
 */
export function elementPicture(element: HTMLElement, canvas: HTMLCanvasElement) {
  const context = canvas.getContext('2d')!
  const markup = new XMLSerializer()
  const style = document.createElement('style')
  style.textContent = rules()
  const styles = markup.serializeToString(style)

  return async () => {
    const { offsetWidth: width, offsetHeight: height } = element
    // A new image each time, since a new `src` would cancel a rendering that isn't finished yet.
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
