import type { TextKey } from '../texts/translationsService'
import { openDialog } from './dialogs'

export interface GenericText {
  title: string
  /** Objects and JSON text are shown as indented JSON, any other text as sanitised HTML. */
  content: unknown
  /** User input: text that isn't JSON is shown literally, not as HTML. */
  isText?: boolean
  /** A highlighted line above the content. */
  wellText?: string
  wellIcon?: string
  size?: 'sm' | 'md' | 'lg'
  /** Text key of the closing button. */
  close?: TextKey
}

export const open = (text: GenericText) => openDialog(() => import('./GenericTextDialog.vue'), text)
