import type { Action } from '@/core/views/ActionsMenu.vue'
import { confirm } from '@/core/dialogs/confirm'
import { reported } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'

interface Moves {
  up: () => Promise<unknown>
  down: () => Promise<unknown>
}

interface StageWork {
  /** Gives what was saved, or nothing. */
  edit: () => Promise<unknown>
  /** Missing while the stage can't go. */
  remove?: () => Promise<unknown>
  moves: Moves
}

/** Moves one part of a template, of which there are `count`, among the others. */
export const moveActions = (place: number, count: number, { up, down }: Moves, reload: () => unknown): Action[] => [
  { label: 'move_stage_up', icon: 'fa-arrow-up', separated: true, isDisabled: place < 2, run: () => up().then(reload, reported) },
  { label: 'move_stage_down', icon: 'fa-arrow-down', isDisabled: place >= count, run: () => down().then(reload, reported) },
]

/**
 * What can be done with one stage of a stored template, with what its kind adds. The server numbers the stages anew
 * after each of these: the whole template has to come again.
 */
export const stageActions = (
  place: number,
  count: number,
  { edit, remove, moves }: StageWork,
  reload: () => unknown,
  further: Action[] = [],
): Action[] => [
  { label: 'edit_stage', icon: 'fa-pencil', run: async () => (await edit()) && reload() },
  {
    label: 'delete_stage',
    icon: 'fa-trash',
    isDisabled: !remove,
    run: async () => remove && (await confirm(t('delete_template_stage_question'), remove)) && reload(),
  },
  ...further,
  ...moveActions(place, count, moves, reload),
]
