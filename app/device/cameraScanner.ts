import type { BarcodeDetector } from 'barcode-detector/ponyfill'
import { deviceUtil } from './device'

async function createDetector() {
  const formats = ['qr_code' as const]
  const native = (window as { BarcodeDetector?: typeof BarcodeDetector }).BarcodeDetector
  if (native && (await native.getSupportedFormats()).includes('qr_code')) return new native({ formats })
  const ponyfill = await import('./barcodePonyfill')
  return new ponyfill.BarcodeDetector({ formats })
}

/** A phone lists its main back camera last. */
async function openLastCamera() {
  const devices = navigator.mediaDevices
  // The list tells the cameras apart only once the user has allowed one.
  const first = await devices.getUserMedia({ video: { facingMode: 'environment' } })
  const last = (await devices.enumerateDevices()).findLast(({ kind }) => kind === 'videoinput')
  if (!last || last.deviceId === first.getVideoTracks()[0]?.getSettings().deviceId) return first
  stopTracks(first)
  return devices.getUserMedia({ video: { deviceId: { exact: last.deviceId } } })
}

const stopTracks = (camera: MediaStream) => camera.getTracks().forEach(track => track.stop())

/**
 * Shows the camera in `video` and looks for a QR code, until it has read one or is stopped; then `text` is nothing.
 * Rejects without a camera, or when the user refuses it.
 */
export async function startScanner(video: HTMLVideoElement) {
  const detector = await createDetector()
  const camera = await openLastCamera()
  const stop = () => stopTracks(camera)

  async function read() {
    video.srcObject = camera
    // An iPhone's browser would open it full screen.
    video.playsInline = true
    // In front of a desktop's camera, people move as before a mirror.
    video.style.transform = deviceUtil.isDevice ? '' : 'scaleX(-1)'
    await video.play()
    while (camera.active) {
      const [code] = await detector.detect(video)
      if (code) return code.rawValue
      await new Promise(resolve => setTimeout(resolve, 100))
    }
  }
  return { text: read().finally(stop), stop }
}
