import { shallowReactive } from 'vue'
import { deviceUtil } from '@/device/device'

export type Kind = 'video' | 'audio'

/** The user's own camera and microphone; each may be missing. */
export interface LocalMedia {
  video?: MediaStreamTrack
  audio?: MediaStreamTrack
  isMuted: boolean
  /** The front camera is shown mirrored, the back camera isn't. */
  isMirrored: boolean
  /** Number of available cameras. */
  cameras: number
}

const presets: Record<Kind, MediaTrackConstraints> = { video: { width: { ideal: 1280 }, height: { ideal: 720 } }, audio: {} }

function devices() {
  // Undefined on a page without HTTPS.
  if (!navigator.mediaDevices) throw new DOMException('No access to cameras', 'NotSupportedError')
  return navigator.mediaDevices
}

const listCameras = async () => (await devices().enumerateDevices()).filter(({ kind }) => kind === 'videoinput')

/** Opens the first device that works. */
async function capture(kind: Kind, choices: MediaTrackConstraints[]) {
  for (const choice of choices) {
    try {
      const stream = await devices().getUserMedia({ [kind]: { ...presets[kind], ...choice } })
      return stream.getTracks()[0]
    } catch (error) {
      console.warn('Capture', kind, error)
    }
  }
  return undefined
}

/** Whether the permission is missing, rather than the device missing, broken or in use. */
export const isRefusal = (error: unknown) => error instanceof DOMException && ['NotAllowedError', 'SecurityError'].includes(error.name)

/** Camera and microphone for one call. `changed` is called when a track is replaced, without one if there is no other device. */
export function localMedia(changed: (kind: Kind, track: MediaStreamTrack | undefined) => void) {
  const media: LocalMedia = shallowReactive({ isMuted: false, isMirrored: true, cameras: 0 })
  let isClosed = false
  let cameraId: string | undefined
  let queue = Promise.resolve()

  let hasLostCamera = false

  async function countCameras() {
    media.cameras = (await listCameras()).length
    // A camera was plugged in, or taken away while the app was in the background.
    if (hasLostCamera && media.cameras) await replace('video', () => [{}])
  }
  const recount = () => void countCameras()
  let stopListening = () => {}

  function setTrack(track: MediaStreamTrack) {
    // The call may end while the user is still being asked.
    if (isClosed) return track.stop()
    const kind = track.kind as Kind
    media[kind] = track
    if (kind === 'audio') track.enabled = !media.isMuted
    else {
      const { deviceId, facingMode } = track.getSettings()
      cameraId = deviceId
      media.isMirrored = facingMode !== 'environment'
    }
    // The device was unplugged, or taken by another program.
    track.onended = () => void replace(kind, () => [{}])
  }

  /** Replaces the track of one kind. Runs one after the other, since a camera has to be closed before it can be opened again. */
  function replace(kind: Kind, choose: () => MediaTrackConstraints[] | Promise<MediaTrackConstraints[]>) {
    queue = queue.then(async () => {
      if (isClosed) return
      const choices = await choose()
      media[kind]?.stop()
      media[kind] = undefined
      const track = await capture(kind, choices)
      if (track) setTrack(track)
      if (kind === 'video') hasLostCamera = !track
      if (!isClosed) changed(kind, track)
    })
    return queue
  }

  const currentCamera = () => (cameraId ? [{ deviceId: { exact: cameraId } }] : [])

  return {
    media,

    async open() {
      const stream = await devices().getUserMedia({ audio: presets.audio, video: { ...presets.video, facingMode: 'user' } })
      stream.getTracks().forEach(setTrack)
      if (isClosed) return
      devices().addEventListener('devicechange', recount)
      stopListening = deviceUtil.onResume(recount)
      await countCameras()
    },

    switchCamera: () =>
      replace('video', async () => {
        // An iPhone lists each lens as a camera, so this switches between front and back.
        if (deviceUtil.isIos) return [{ facingMode: { exact: media.isMirrored ? 'environment' : 'user' } }, ...currentCamera()]
        const cameras = await listCameras()
        const next = cameras[(cameras.findIndex(({ deviceId }) => deviceId === cameraId) + 1) % cameras.length]
        return [...(next ? [{ deviceId: { exact: next.deviceId } }] : []), ...currentCamera()]
      }),

    toggleMute: () => {
      media.isMuted = !media.isMuted
      if (media.audio) media.audio.enabled = !media.isMuted
    },

    /** Closes the camera for a while, so that the AR engine can use it. */
    releaseCamera: () => media.video?.stop(),
    resumeCamera: () => replace('video', () => [...currentCamera(), {}]),

    close() {
      isClosed = true
      navigator.mediaDevices?.removeEventListener('devicechange', recount)
      stopListening()
      media.video?.stop()
      media.audio?.stop()
    },
  }
}
