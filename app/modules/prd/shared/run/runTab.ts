import type { TextKey } from '@/core/texts/translationsService'

/** A tab with information about a running production. */
export interface RunTab {
  name: string
  label: TextKey
  icon: string
  /** Highlights the tab and says why. */
  mark?: { text: TextKey; tone: 'warn' | 'info' }
}
