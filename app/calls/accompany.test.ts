/*
 * Takes a fake device through the phases of a called user and compares the sounds and the device's
 * journal with the expected ones. The original device is put back at the end.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { deviceUtil, useDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { accompany } from './accompany'

const sounds = vi.hoisted(() => [] as string[])
vi.mock('./RingtoneService', () => ({ startRingtone: () => sounds.push('rings'), stopRingtone: () => sounds.push('silent') }))

const browser = deviceUtil
afterAll(() => useDevice(browser))

it('keeps a phone awake and upright during a call, and rings only until it is answered', () => {
  const { device, journal } = fakeDevice()
  useDevice(device)
  for (const phase of ['ringing', 'opening', 'accepted', 'connecting', 'talking', 'ended'] as const) accompany(phase)
  expect(sounds).toEqual(['rings', 'silent', 'silent', 'silent', 'silent', 'silent'])
  // The earpiece appears twice because accepted and connecting both select it; opening, talking
  // and ended leave the device as it is.
  expect(journal).toEqual(['display | stays on', 'orientation | portrait', 'sound | ringtone', 'sound | earpiece', 'sound | earpiece'])
  journal.length = 0
  accompany('gone')
  expect(journal).toEqual(['display | may sleep', 'orientation | default', 'sound | normal'])
})
