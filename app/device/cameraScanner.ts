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
  // Browsers list the cameras' ids only after the user has allowed one.
  const first = await devices.getUserMedia({ video: { facingMode: 'environment' } })
  const last = (await devices.enumerateDevices()).findLast(({ kind }) => kind === 'videoinput')
  if (!last || last.deviceId === first.getVideoTracks()[0]?.getSettings().deviceId) return first
  stopTracks(first)
  return devices.getUserMedia({ video: { deviceId: { exact: last.deviceId } } })
}

const stopTracks = (camera: MediaStream) => camera.getTracks().forEach(track => track.stop())

/**
 * Shows the camera in `video` and looks for a QR code. `text` resolves to its text, or to undefined when stopped.
 * Rejects without a camera, or without permission to use it.
 */
export async function startScanner(video: HTMLVideoElement) {
  const detector = await createDetector()
  const camera = await openLastCamera()
  const stop = () => stopTracks(camera)

  async function read() {
    video.srcObject = camera
    // Otherwise, Safari on an iPhone plays the video full screen.
    video.playsInline = true
    // A desktop's camera faces the user, so its picture is mirrored.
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
