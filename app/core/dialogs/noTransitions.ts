import { QDialog, QMenu } from 'quasar'

/**
 * Disables the transitions of menus and dialogs. Quasar delays focus changes until a transition has ended, which would take
 * the focus away from a field in which the user is already typing.
 */
for (const layer of [QDialog, QMenu]) {
  const { transitionDuration } = (layer as unknown as { props: { transitionDuration: { default: number } } }).props
  transitionDuration.default = 0
}
