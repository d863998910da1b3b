import { Capacitor, registerPlugin } from '@capacitor/core'

export type AudioRoute = 'normal' | 'ringtone' | 'earpiece'

/** Optional plugin of the native project; without it the phone chooses the audio route. */
const plugin = registerPlugin<{ set: (choice: { route: AudioRoute }) => Promise<void> }>('AudioRoute')

export const setAudioRoute = async (route: AudioRoute) => {
  if (Capacitor.isPluginAvailable('AudioRoute')) await plugin.set({ route })
}
