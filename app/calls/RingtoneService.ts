/*
 * Plays one looping ringtone, created at the first ring and reused afterwards.
 */
import ringtoneAddress from '../../assets/audio/ringtone.mp3'

let ringtone: HTMLAudioElement | undefined

export function startRingtone() {
  ringtone ??= Object.assign(new Audio(ringtoneAddress), { loop: true })
  ringtone.play().catch((error: unknown) => {
    // Stopping it before it has started playing isn't an error.
    if (!(error instanceof DOMException && error.name === 'AbortError')) console.warn('Autoplay Policy error!', error)
  })
}

export function stopRingtone() {
  if (!ringtone) return
  ringtone.pause()
  // Pausing keeps the position, so without this the next call would start in the middle of the
  // sound.
  ringtone.currentTime = 0
}
