import { shallowReactive } from 'vue'
import { deviceUtil } from '@/device/device'

export type Kind = 'video' | 'audio'

/** The own camera and microphone, as far as they are there. */
export interface LocalMedia {
  video?: MediaStreamTrack
  audio?: MediaStreamTrack
  isMuted: boolean
  /** People know themselves from the mirror; what lies before them is shown as it is. */
  isMirrored: boolean
  /** How many there are to choose from. */
  cameras: number
}

const presets: Record<Kind, MediaTrackConstraints> = { video: { width: { ideal: 1280 }, height: { ideal: 720 } }, audio: {} }

function devices() {
  // Missing on a page that doesn't come over a safe connection.
  if (!navigator.mediaDevices) throw new DOMException('No access to cameras', 'NotSupportedError')
  return navigator.mediaDevices
}

const listCameras = async () => (await devices().enumerateDevices()).filter(({ kind }) => kind === 'videoinput')

/** The first that can be opened. */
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

/** Whether the camera may not be used; otherwise it is missing, broken or in use. */
export const isRefusal = (error: unknown) => error instanceof DOMException && ['NotAllowedError', 'SecurityError'].includes(error.name)

/** Camera and microphone for one call. `changed` hears of each track that takes the place of another; there is none when nothing can. */
export function localMedia(changed: (kind: Kind, track: MediaStreamTrack | undefined) => void) {
  const media: LocalMedia = shallowReactive({ isMuted: false, isMirrored: true, cameras: 0 })
  let isClosed = false
  let cameraId: string | undefined
  let turn = Promise.resolve()

  let isBlind = false

  async function count() {
    media.cameras = (await listCameras()).length
    // Plugged in again, or taken while the user was in another app.
    if (isBlind && media.cameras) await replace('video', () => [{}])
  }
  const countAgain = () => void count()
  let stopListening = () => {}

  function keep(track: MediaStreamTrack) {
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
    // Pulled out, or taken by another program.
    track.onended = () => void replace(kind, () => [{}])
  }

  /** One after the other: a camera has to be free before it can be opened again. The other kind goes on untouched. */
  function replace(kind: Kind, choose: () => MediaTrackConstraints[] | Promise<MediaTrackConstraints[]>) {
    turn = turn.then(async () => {
      if (isClosed) return
      const choices = await choose()
      media[kind]?.stop()
      media[kind] = undefined
      const track = await capture(kind, choices)
      if (track) keep(track)
      if (kind === 'video') isBlind = !track
      if (!isClosed) changed(kind, track)
    })
    return turn
  }

  const formerCamera = () => (cameraId ? [{ deviceId: { exact: cameraId } }] : [])

  return {
    media,

    async open() {
      const stream = await devices().getUserMedia({ audio: presets.audio, video: { ...presets.video, facingMode: 'user' } })
      stream.getTracks().forEach(keep)
      if (isClosed) return
      devices().addEventListener('devicechange', countAgain)
      stopListening = deviceUtil.onResume(countAgain)
      await count()
    },

    /** The next one, after the last the first again. */
    switchCamera: () =>
      replace('video', async () => {
        // Each lens of an iPhone is a camera of its own.
        if (deviceUtil.isIos) return [{ facingMode: { exact: media.isMirrored ? 'environment' : 'user' } }, ...formerCamera()]
        const cameras = await listCameras()
        const next = cameras[(cameras.findIndex(({ deviceId }) => deviceId === cameraId) + 1) % cameras.length]
        return [...(next ? [{ deviceId: { exact: next.deviceId } }] : []), ...formerCamera()]
      }),

    toggleMute: () => {
      media.isMuted = !media.isMuted
      if (media.audio) media.audio.enabled = !media.isMuted
    },

    /** Leaves the camera to somebody else for a while. */
    releaseCamera: () => media.video?.stop(),
    resumeCamera: () => replace('video', () => [...formerCamera(), {}]),

    close() {
      isClosed = true
      navigator.mediaDevices?.removeEventListener('devicechange', countAgain)
      stopListening()
      media.video?.stop()
      media.audio?.stop()
    },
  }
}
