import type { TextKey } from '../texts/translationsService'
import { openDialog } from './dialogs'

export interface LegendEntry {
  /** Text key of the series, or a literal name. */
  label: TextKey
  color: string
  type: 'column' | 'line' | 'step'
}

/** The legend of a chart for screens too narrow to hold it; `title` is the chart's text key. */
export const open = (title: string, graphs: readonly LegendEntry[]) =>
  openDialog(() => import('./GraphLegendDialog.vue'), { title, graphs })
