import { Capacitor, registerPlugin } from '@capacitor/core'

export type AudioRoute = 'normal' | 'ringtone' | 'earpiece'

/** What the native project brings under the name `AudioRoute`; without it the phone goes by its own rules. */
const plugin = registerPlugin<{ set: (choice: { route: AudioRoute }) => Promise<void> }>('AudioRoute')

export const setAudioRoute = async (route: AudioRoute) => {
  if (Capacitor.isPluginAvailable('AudioRoute')) await plugin.set({ route })
}
