import type { Pose } from './pose'
import { createMarkerTracker, readPattern } from './markerTracker'
import { poseOf } from './pose'

/** Cameras don't tell theirs; this suits most, in lengths of the picture's longer side. */
const usualFocalLength = 0.85
/** The marker is looked for in a picture of this length at most. */
const longestSide = 640
/** How long a marker may be covered before it counts as lost, in milliseconds. */
const patience = 500

interface Follower {
  /** The camera's picture has another size: at the start, or once a phone is turned. */
  fit: (width: number, height: number, focalLength: number) => void
  /** Comes with each picture; without a pose the marker is out of sight. */
  see: (pose: Pose | undefined) => void
  /** The camera was unplugged or taken away. */
  lose: () => void
}

/** Shows the back camera in `video` and tells where the marker lies in each of its pictures. Rejects without a camera. */
export async function followMarker(video: HTMLVideoElement, patternAddress: string, { fit, see, lose }: Follower) {
  const [camera, file] = await Promise.all([
    navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: { ideal: 900 }, height: { ideal: 700 } } }),
    fetch(patternAddress).then(response => (response.ok ? response.text() : Promise.reject(new Error(`No pattern: ${response.status}`)))),
  ])
  const pattern = readPattern(file)
  for (const track of camera.getTracks()) track.addEventListener('ended', lose)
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
    focalLength = usualFocalLength * longer * scale
    tracker = createMarkerTracker(canvas.width, canvas.height, pattern)
    fit(video.videoWidth, video.videoHeight, usualFocalLength * longer)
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
    } else if (performance.now() - lastSeen > patience) {
      pose = undefined
    }
    see(pose)
    video.requestVideoFrameCallback(look)
  }
  look()

  return { picture, stop: () => camera.getTracks().forEach(track => track.stop()) }
}
