import { renameSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findBrowser } from '../scripts/browser.ts'
import { qrCode } from '../platform/printouts/qrCode.ts'

const width = 640
const height = 480
const cell = 12

/** One grey picture in the plainest video format that the browser takes for a camera. */
function videoOf(text: string) {
  const cells = qrCode(text)
  const left = (width - cells.length * cell) / 2
  const top = (height - cells.length * cell) / 2
  const light = Buffer.alloc(width * height, 235)
  cells.forEach((row, y) =>
    row.forEach((dark, x) => {
      for (let line = 0; dark && line < cell; line += 1) {
        const start = (top + y * cell + line) * width + left + x * cell
        light.fill(16, start, start + cell)
      }
    }),
  )
  const colour = Buffer.alloc((width * height) / 2, 128)
  return Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`), light, colour])
}

/** Launches a browser whose camera sees a QR code. */
export function cameraSeeing(text: string) {
  const path = join(tmpdir(), `camera-${text}.y4m`)
  // Another test's camera may be reading it: it never sees half a video.
  const draft = `${path}.${process.pid}`
  writeFileSync(draft, videoOf(text))
  renameSync(draft, path)
  return {
    executablePath: findBrowser(),
    args: ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${path}`],
  }
}
