/*
 * Turns the phase of a call into ringtone, screen and audio settings. Phases without a branch keep
 * the device settings of earlier ones, until gone resets them.
 */
import type { Phase } from './callSteps'
import { deviceUtil } from '@/device/device'
import { startRingtone, stopRingtone } from './RingtoneService'

/** What the device does during a call. */
export function accompany(phase: Phase) {
  if (phase === 'ringing') startRingtone()
  else stopRingtone()

  // A caller gets these settings too, though his own device doesn't ring.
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
