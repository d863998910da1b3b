/*
 * Takes a fake phone through the phases of a call, and compares the recorded ringtone and device
 * calls.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { deviceUtil, replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { setUpDeviceForCall } from './setUpDeviceForCall'

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory uses this array.
 */
const sounds = vi.hoisted(() => [] as string[])
vi.mock('./RingtoneService', () => ({ startRingtone: () => sounds.push('rings'), stopRingtone: () => sounds.push('silent') }))

const browser = deviceUtil
afterAll(() => replaceDevice(browser))

it('keeps a phone awake and upright during a call, and rings only until it is answered', () => {
  const { device, journal } = fakeDevice()
  replaceDevice(device)
  for (const phase of ['ringing', 'opening', 'accepted', 'connecting', 'talking', 'ended'] as const) setUpDeviceForCall(phase)
  expect(sounds).toEqual(['rings', 'silent', 'silent', 'silent', 'silent', 'silent'])
  // 'opening', 'talking' and 'ended' add nothing, while 'accepted' and 'connecting' each set the
  // earpiece.
  expect(journal).toEqual(['display | stays on', 'orientation | portrait', 'sound | ringtone', 'sound | earpiece', 'sound | earpiece'])
  // Emptied in place, since the fake device keeps writing to this same array.
  journal.length = 0
  setUpDeviceForCall('gone')
  expect(journal).toEqual(['display | may sleep', 'orientation | default', 'sound | normal'])
})
