const font = '"Public Sans Variable", sans-serif'

function canvasOf(width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  return { canvas, context: canvas.getContext('2d')! }
}

/** Transparent canvas with centred white text. */
export function textPicture(width: number, height: number) {
  const { canvas, context } = canvasOf(width, height)
  return {
    canvas,
    async write(text: string) {
      const size = height / 8
      await document.fonts.load(`600 ${size}px ${font}`)
      context.clearRect(0, 0, width, height)
      Object.assign(context, { font: `600 ${size}px ${font}`, fillStyle: '#fff', textAlign: 'center', textBaseline: 'middle' })
      const lines = text.split('\n')
      lines.forEach((line, index) =>
        context.fillText(line, width / 2, height / 2 + (index - (lines.length - 1) / 2) * size * 1.4, width * 0.94),
      )
    },
  }
}

/** Texture of the ball, which makes its rotation visible. */
export function loadingPicture() {
  const { canvas, context } = canvasOf(512, 256)
  for (const [index, color] of ['#00afe3', '#0088b0', '#00afe3', '#eef6f9', '#00afe3', '#0088b0', '#00afe3', '#eef6f9'].entries()) {
    context.fillStyle = color
    context.fillRect(index * 64, 0, 64, 256)
  }
  return canvas
}
