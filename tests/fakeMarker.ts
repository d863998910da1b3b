import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { Euler, Matrix3, Matrix4 } from 'three'
import { qrCode } from '../platform/printouts/qrCode.ts'

const [width, height] = [640, 480]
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

/** How light each point is that a camera sees, held over the sheet at a slant. */
function pictureOf(text: string) {
  const light = lightOf(qrCode(text))
  const [a, d, g, , b, e, h] = new Matrix4().makeRotationFromEuler(new Euler(-0.6, 0.1, 0.05)).elements
  // The sheet's rows go down, the camera's view goes up.
  const toSheet = new Matrix3().set(a, -b, -1, d, -e, 0.4, g, -h, -4.5).invert().elements
  return Uint8Array.from({ length: width * height }, (_, place) => {
    const x = ((place % width) + 0.5 - width / 2) / focalLength
    const y = (height / 2 - Math.floor(place / width) - 0.5) / focalLength
    const w = toSheet[2] * x + toSheet[5] * y - toSheet[8]
    return light((toSheet[0] * x + toSheet[3] * y - toSheet[6]) / w, (toSheet[1] * x + toSheet[4] * y - toSheet[7]) / w)
  })
}

/** Gives the pages of a test a camera over a printed sheet with a marker and a code, until `isAway` is set in them. */
export async function holdCameraOverSheet(page: Page, text: string) {
  await page.addInitScript(
    ({ picture, width, height }) => {
      const points = Uint8ClampedArray.from(
        atob(picture)
          .split('')
          .flatMap(sign => {
            const light = sign.charCodeAt(0)
            return [light, light, light, 255]
          }),
      )
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      const pen = canvas.getContext('2d')!
      function see() {
        if ('isAway' in globalThis) pen.fillRect(0, 0, width, height)
        else pen.putImageData(new ImageData(points, width, height), 0, 0)
      }
      navigator.mediaDevices.getUserMedia = () => {
        setInterval(see, 100)
        return Promise.resolve(canvas.captureStream())
      }
    },
    { picture: Buffer.from(pictureOf(text)).toString('base64'), width, height },
  )
}
