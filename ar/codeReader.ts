import type { DetectedBarcode } from 'barcode-detector/ponyfill'
import { BarcodeDetector } from '@/device/barcodePonyfill'

const detector = new BarcodeDetector({ formats: ['qr_code'] })

/** Text of the QR code nearest to the centre of a picture, since a printed sheet contains many. */
export async function readCode(picture: ImageData) {
  const distance = ({ boundingBox: { left, right, top, bottom } }: DetectedBarcode) =>
    Math.hypot(left + right - picture.width, top + bottom - picture.height)
  const codes = await detector.detect(picture)
  return codes.sort((one, other) => distance(one) - distance(other))[0]?.rawValue
}
