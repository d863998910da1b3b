import type { TextKey } from '../texts/translationsService'
import { openDialog } from './dialogs'

export interface GenericText {
  title: string
  /** A record, or JSON text of one, is shown indented; any other text as formatted text. */
  content: unknown
  /** Somebody has written it: what isn't data is shown as it stands, whatever it looks like. */
  isText?: boolean
  /** A highlighted line above the content. */
  wellText?: string
  wellIcon?: string
  size?: 'sm' | 'md' | 'lg'
  /** The button that closes it. */
  close?: TextKey
}

export const open = (text: GenericText) => openDialog(() => import('./GenericTextDialog.vue'), text)
