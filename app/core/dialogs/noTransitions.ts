import { QDialog, QMenu } from 'quasar'

/**
 * Menus, lists, calendars and dialogs come and go without a fade. The framework holds every change of focus back until a fade
 * has ended, and then carries it out: it would take the focus from a field in which somebody types already.
 */
for (const layer of [QDialog, QMenu]) {
  const { transitionDuration } = (layer as unknown as { props: { transitionDuration: { default: number } } }).props
  transitionDuration.default = 0
}
