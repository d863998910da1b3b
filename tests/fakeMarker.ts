import { readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Euler, Matrix3, Matrix4 } from 'three'
import { findBrowser } from '../scripts/browser.ts'
import { qrCode } from '../platform/documents/qrCode.ts'

const [width, height] = [640, 480]
const [rate, seconds] = [4, 12]
const focalLength = 0.85 * width
const pattern = readFileSync('assets/public/ar/vrk-marker.patt', 'utf8').trim().split(/\s+/).map(Number)

const isWithin = (x: number, y: number, from: number, to: number) => x >= from && x < to && y >= from && y < to

/** How light a desk is where a sheet lies on it: the marker from 0 to 1, its code to the right of it. */
function lightOf(code: boolean[][]) {
  const cells = code.length
  return (x: number, y: number) => {
    if (isWithin(x, y, 0.25, 0.75)) return 20 + 0.8 * pattern[Math.floor(y * 32 - 8) * 16 + Math.floor(x * 32 - 8)]!
    if (isWithin(x, y, 0, 1)) return 20
    if (isWithin(x - 1.12, y, 0, 1)) return code[Math.floor(y * cells)]![Math.floor((x - 1.12) * cells)] ? 20 : 225
    return x > -0.2 && x < 2.32 && y > -0.2 && y < 1.3 ? 225 : 110
  }
}

/** A hand that holds the camera over the sheet, and turns away from it for the last third of the time. */
function frame(time: number, light: ReturnType<typeof lightOf>) {
  const turn = new Matrix4().makeRotationFromEuler(new Euler(-0.55 - 0.15 * Math.sin(time), 0.15 * Math.sin(time / 2), 0.1 * Math.cos(time)))
  const [a, d, g, , b, e, h] = turn.elements
  const away = time > seconds * 2 / 3 ? 6 : 0
  // The sheet's rows go down, the camera's view goes up.
  const toSheet = new Matrix3().set(a, -b, away - 1, d, -e, 0.4, g, -h, -4.5).invert().elements
  const picture = Buffer.alloc(width * height * 1.5, 128)
  for (let place = 0; place < width * height; place++) {
    const x = (place % width + 0.5 - width / 2) / focalLength
    const y = (height / 2 - Math.floor(place / width) - 0.5) / focalLength
    const w = toSheet[2] * x + toSheet[5] * y - toSheet[8]
    picture[place] = light((toSheet[0] * x + toSheet[3] * y - toSheet[6]) / w, (toSheet[1] * x + toSheet[4] * y - toSheet[7]) / w)
  }
  return picture
}

/** Launches a browser whose camera sees a printed sheet with a marker and a code. */
export function cameraOverSheet(text: string) {
  const path = join(tmpdir(), `sheet-${text}.y4m`)
  const light = lightOf(qrCode(text))
  const frames = Array.from({ length: rate * seconds }, (_, index) => [Buffer.from('FRAME\n'), frame(index / rate, light)]).flat()
  writeFileSync(path, Buffer.concat([Buffer.from(`YUV4MPEG2 W${width} H${height} F${rate}:1 Ip A1:1 C420jpeg\n`), ...frames]))
  return {
    executablePath: findBrowser(),
    args: ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${path}`],
  }
}
