import type { Pose } from './pose'
import { createMarkerTracker, readPattern } from './markerTracker'
import { poseOf } from './pose'

/** Typical focal length, relative to the longer side of the picture. Browsers don't provide the real one. */
const defaultFocalLength = 0.85
/** Performance: larger pictures are scaled down to this size before searching for the marker. */
const longestSide = 640
/** Time in milliseconds after which a marker that isn't found counts as lost. */
const lostAfter = 500

interface MarkerHandlers {
  /** Called at the start, and when the size of the video changes, as when a phone is rotated. */
  onResize: (width: number, height: number, focalLength: number) => void
  /** Called for each video frame; without a pose if there is no marker. */
  onFrame: (pose: Pose | undefined) => void
  /** Called when the camera was unplugged or taken by another program. */
  onLost: () => void
}

/** Shows the back camera in `video`, and reports the pose of the marker in each frame. Rejects without a camera. */
export async function followMarker(video: HTMLVideoElement, patternAddress: string, { onResize, onFrame, onLost }: MarkerHandlers) {
  const [camera, file] = await Promise.all([
    navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: { ideal: 900 }, height: { ideal: 700 } } }),
    fetch(patternAddress).then(response => (response.ok ? response.text() : Promise.reject(new Error(`No pattern: ${response.status}`)))),
  ])
  const pattern = readPattern(file)
  for (const track of camera.getTracks()) track.addEventListener('ended', onLost)
  video.srcObject = camera
  await video.play()

  const view = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
  const { canvas } = view
  let tracker: ReturnType<typeof createMarkerTracker>
  let focalLength: number
  function measure() {
    const longer = Math.max(video.videoWidth, video.videoHeight)
    const scale = Math.min(1, longestSide / longer)
    canvas.width = Math.round(video.videoWidth * scale)
    canvas.height = Math.round(video.videoHeight * scale)
    focalLength = defaultFocalLength * longer * scale
    tracker = createMarkerTracker(canvas.width, canvas.height, pattern)
    onResize(video.videoWidth, video.videoHeight, defaultFocalLength * longer)
  }
  measure()
  video.addEventListener('resize', measure)

  let pose: Pose | undefined
  let lastSeen = 0
  const picture = () => view.getImageData(0, 0, canvas.width, canvas.height)
  function look() {
    if (!camera.active) return
    view.drawImage(video, 0, 0, canvas.width, canvas.height)
    const corners = tracker.find(picture())
    if (corners) {
      pose = poseOf(corners.map(({ x, y }) => ({ x: (x - canvas.width / 2) / focalLength, y: (canvas.height / 2 - y) / focalLength })))
      lastSeen = performance.now()
    } else if (performance.now() - lastSeen > lostAfter) {
      pose = undefined
    }
    onFrame(pose)
    video.requestVideoFrameCallback(look)
  }
  look()

  return { picture, stop: () => camera.getTracks().forEach(track => track.stop()) }
}
