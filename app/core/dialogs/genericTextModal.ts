import { openDialog } from './dialogs'

export interface GenericText {
  title: string
  /** A record, or JSON text of one, is shown indented; any other text as formatted text. */
  content: unknown
  /** A highlighted line above the content. */
  wellText?: string
  wellIcon?: string
  size?: 'sm' | 'md' | 'lg'
  /** Text key of the button that closes it. */
  close?: string
}

export const open = (text: GenericText) => openDialog(() => import('./GenericTextDialog.vue'), text)
