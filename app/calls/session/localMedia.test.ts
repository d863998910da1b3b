/*
 * Runs localMedia against a fake navigator.mediaDevices whose getUserMedia creates plain track
 * objects. The tests steer the fake through shared variables: a camera in `taken` can't be opened,
 * `answer` delays the permission, and `plugIn` reports a device change. Results are read from
 * `opened`, which also keeps ended tracks, and from the log of the `changed` callback.
 * Replacements run asynchronously in a queue, so a test has to wait for their effect before its
 * next step.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { type Kind, localMedia } from './localMedia'

/**
 * The part of a media track that localMedia uses. As in a browser, `stop` doesn't call `onended`,
 * so tests that simulate a lost device call it themselves.
 */
interface FakeTrack {
  kind: Kind
  deviceId: string
  readyState: 'live' | 'ended'
  enabled: boolean
  stop: () => void
  getSettings: () => MediaTrackSettings
  onended: (() => void) | null
}

/**
 * The order matters: without a wanted device the first free camera is opened, and switching
 * follows this list.
 */
const cameras = ['front', 'back', 'wide']
/** Devices in use by another program. */
const taken = new Set<string>()
let opened: FakeTrack[]
let answer: Promise<void>
let plugIn: () => void

function trackOf(kind: Kind, constraints: MediaTrackConstraints): FakeTrack {
  // Only an exact device id is honoured. `facingMode` is ignored, so the first `open` gets 'front'
  // merely because it is first in the list.
  const wanted = (constraints.deviceId as ConstrainDOMStringParameters | undefined)?.exact as string | undefined
  const deviceId = kind === 'audio' ? 'microphone' : (wanted ?? cameras.find(camera => !taken.has(camera)) ?? 'none')
  // Like a phone, which can open only one camera at a time.
  if (taken.has(deviceId) || deviceId === 'none' || opened.some(track => track.kind === kind && track.readyState === 'live')) {
    throw new DOMException('in use', 'NotReadableError')
  }
  const track: FakeTrack = {
    kind,
    deviceId,
    readyState: 'live',
    enabled: true,
    onended: null,
    stop: () => {
      track.readyState = 'ended'
    },
    getSettings: () => ({ deviceId, facingMode: deviceId === 'front' ? 'user' : 'environment' }),
  }
  // Tracks stay in this list after they end, so `find` returns the oldest match.
  opened.push(track)
  return track
}

beforeEach(() => {
  taken.clear()
  opened = []
  answer = Promise.resolve()
  vi.stubGlobal('navigator', {
    mediaDevices: {
      addEventListener: (_: string, listener: () => void) => {
        plugIn = listener
      },
      removeEventListener: () => undefined,
      // Cameras in use are listed too, as in a browser, so a switch may choose one that then fails
      // to open.
      enumerateDevices: () => Promise.resolve(cameras.map(deviceId => ({ kind: 'videoinput', deviceId }))),
      async getUserMedia(constraints: Partial<Record<Kind, MediaTrackConstraints>>) {
        await answer
        // Audio comes first, which is why 'microphone' leads in the expected lists.
        const tracks = (['audio', 'video'] as const).flatMap(kind => (constraints[kind] ? trackOf(kind, constraints[kind]) : []))
        return { getTracks: () => tracks }
      },
    },
  })
})

async function open() {
  const changes: string[] = []
  // The first `open` reports nothing here, since only replacements call the callback.
  const local = localMedia((kind, track) => changes.push(`${kind} ${track?.getSettings().deviceId ?? 'gone'}`))
  await local.open()
  return { ...local, changes }
}
const live = () => opened.filter(track => track.readyState === 'live').map(track => track.deviceId)

it('switches through the cameras, and keeps the microphone', async () => {
  const { media, changes, switchCamera } = await open()
  expect(media.isMirrored).toBe(true)
  // Both switches are requested at once. The second chooses its camera only after the first has
  // finished, so it goes from 'back' to 'wide' instead of choosing 'back' twice.
  await Promise.all([switchCamera(), switchCamera()])
  expect([live(), media.isMirrored]).toEqual([['microphone', 'wide'], false])
  // From index 2 the next is (2 + 1) % 3 = 0, so it is 'front' again.
  await switchCamera()
  expect(live()).toEqual(['microphone', 'front'])
  expect(changes).toEqual(['video back', 'video wide', 'video front'])
})

it('opens the former camera again when the next one is in use', async () => {
  taken.add('back')
  const { changes, switchCamera } = await open()
  await switchCamera()
  // The front camera is closed before 'back' is tried, so falling back gives a new track, which is
  // reported although the camera is the same.
  expect([live(), changes]).toEqual([['microphone', 'front'], ['video front']])
})

it('restarts the camera after a switch to another app', async () => {
  const phone = fakeDevice()
  replaceDevice(phone.device)
  const { changes } = await open()
  // An app in the background can't use a camera.
  cameras.forEach(camera => taken.add(camera))
  opened.find(({ kind }) => kind === 'video')!.stop()
  opened.find(({ kind }) => kind === 'video')!.onended!()
  // Without this wait, `taken.clear()` could come before the replacement tries to open a camera,
  // and it would succeed without the resume event.
  await vi.waitFor(() => expect(changes).toEqual(['video gone']))
  taken.clear()
  phone.fire('resume')
  await vi.waitFor(() => expect(live()).toEqual(['microphone', 'front']))
})

it('uses another camera when one is unplugged, and waits for a new one when there is none', async () => {
  const { media, changes } = await open()
  const pullOut = (deviceId: string) => {
    taken.add(deviceId)
    const track = opened.find(entry => entry.deviceId === deviceId)!
    track.readyState = 'ended'
    track.onended!()
  }
  for (const [index, camera] of cameras.entries()) {
    pullOut(camera)
    // The next camera has to be open before it can be pulled out. Losing 'front' opens 'back',
    // losing 'back' opens 'wide', and losing 'wide' leaves none.
    await vi.waitFor(() => expect(changes).toHaveLength(index + 1))
  }
  expect(changes).toEqual(['video back', 'video wide', 'video gone'])
  expect([live(), media.video]).toEqual([['microphone'], undefined])

  taken.delete('back')
  plugIn()
  await vi.waitFor(() => expect(live()).toEqual(['microphone', 'back']))
})

it('stays muted with a new microphone', async () => {
  const { media, changes, toggleMute } = await open()
  toggleMute()
  const track = opened.find(({ kind }) => kind === 'audio')!
  track.readyState = 'ended'
  track.onended!()
  await vi.waitFor(() => expect(changes).toEqual(['audio microphone']))
  // A fake track starts enabled, so false shows that the mute was applied to the new track.
  expect(media.audio!.enabled).toBe(false)
  toggleMute()
  expect(media.audio!.enabled).toBe(true)
})

it('closes the camera when the call ends before the user has allowed it', async () => {
  const question = Promise.withResolvers<void>()
  answer = question.promise
  const local = localMedia(() => undefined)
  const opening = local.open()
  // No track exists yet at this moment, so both have to be stopped when they arrive after the
  // answer.
  local.close()
  question.resolve()
  await opening
  expect([opened.length, live()]).toEqual([2, []])
})
