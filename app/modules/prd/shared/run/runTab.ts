import type { TextKey } from '@/core/texts/translationsService'

/** One part of what there is to know. */
export interface RunTab {
  name: string
  label: TextKey
  icon: string
  /** What waits there to be seen. */
  mark?: { text: TextKey; tone: 'warn' | 'info' }
}
