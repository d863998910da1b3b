import type { Action } from '@/core/views/ActionsMenu.vue'
import { confirm } from '@/core/dialogs/confirm'
import { reported } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'

interface Moves {
  up: () => Promise<unknown>
  down: () => Promise<unknown>
}

interface StageWork {
  /** Resolves to the saved stage, or undefined if cancelled. */
  edit: () => Promise<unknown>
  /** Missing if the stage can't be deleted. */
  remove?: () => Promise<unknown>
  moves: Moves
}

/** Actions that move one of `count` parts of a template up or down. */
export const moveActions = (place: number, count: number, { up, down }: Moves, reload: () => unknown): Action[] => [
  { label: 'move_stage_up', icon: 'fa-arrow-up', separated: true, isDisabled: place < 2, run: () => up().then(reload, reported) },
  { label: 'move_stage_down', icon: 'fa-arrow-down', isDisabled: place >= count, run: () => down().then(reload, reported) },
]

/**
 * Menu actions of a stage in a stored template. They reload the whole template, as the server renumbers its stages.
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
