/*
 * Keeps no state: phases without a branch, such as 'talking', leave display, orientation and audio
 * route as the previous phase set them.
 */
import type { Phase } from './callStateMachine'
import { deviceUtil } from '@/device/device'
import { startRingtone, stopRingtone } from './RingtoneService'

/** Sets ringtone, display, orientation and audio route for a phase of a call. */
export function setUpDeviceForCall(phase: Phase) {
  // Runs for every other phase, so `stopRingtone` is also called when nothing rings.
  if (phase === 'ringing') startRingtone()
  else stopRingtone()

  if (phase === 'starting' || phase === 'ringing') {
    deviceUtil.keepAwake(true)
    deviceUtil.lockOrientation('portrait')
    deviceUtil.setAudioRoute('ringtone')
  } else if (phase === 'accepted' || phase === 'connecting') {
    deviceUtil.setAudioRoute('earpiece')
  } else if (phase === 'gone') {
    deviceUtil.keepAwake(false)
    deviceUtil.setDefaultOrientation()
    deviceUtil.setAudioRoute('normal')
  }
}
