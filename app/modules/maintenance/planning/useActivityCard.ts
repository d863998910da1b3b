import type { Role } from '@/core/records'
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { ActivityAction } from '../activityRules'
import type { PlannedActivity } from '../records'
import { computed, type Ref } from 'vue'
import { modules, type RoleCode, userTypes } from '@/core/constants'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { getPages } from '@/core/pages/SideMenuService'
import { isSystemAdmin, moduleOfRole } from '@/core/session/authUserUtils'
import { callOther, othersIn } from '@/requests/actions/calls'
import { openAsRole } from '@/users/openAsRole'
import { cardActions } from '../activityRules'
import { activityIcons, changes, partecipate } from '../activitySteps'
import { canUserScheduleActivity } from '../mntUtils'
import kind from '../requests/requestKind'
import * as editMntActivityPlanModal from '../shared/editMntActivityPlanModal'

/** `change`: the activity is another one now. `repeat`: there is a further one. */
type Tell = Record<'change' | 'repeat', () => void>

/** What can be done with an activity from a card; without roles on its item the user acts as the page does. */
export function useActivityCard(activity: Ref<PlannedActivity>, allowedRoles: readonly Role[] | undefined, tell: Tell) {
  const fitting = allowedRoles?.filter(({ code }) => moduleOfRole(code) === 'MNT' && code !== userTypes.MNT_OPERATOR)
  const own = getCurrentRouteRole()
  const held: (RoleCode | null)[] = fitting
    ? [...fitting.map(({ code }) => code), ...(isSystemAdmin() ? [userTypes.ADMIN] : [])]
    : own === userTypes.ADMIN
      ? []
      : [own]

  async function run(change: (activity: PlannedActivity) => Promise<PlannedActivity | undefined>) {
    const changed = await change(activity.value)
    if (!changed) return
    activity.value = changed
    tell.change()
  }
  const steps: Partial<Record<ActivityAction, () => unknown>> = {
    async partecipate_in_the_work() {
      const request = await partecipate(activity.value)
      if (request) activity.value = { ...activity.value, request }
    },
    async repeat() {
      if (await editMntActivityPlanModal.repeat(activity.value.id)) tell.repeat()
    },
    // Whoever planned it needn't be called.
    video_call() {
      const { request } = activity.value
      return callOther(kind, request, othersIn(kind, { ...request, operators: [] }))
    },
    ...Object.fromEntries(Object.entries(changes).map(([action, change]) => [action, () => run(change)])),
  }

  const actions = computed(() =>
    cardActions(activity.value.request, held)
      .filter(action => action !== 'repeat' || canUserScheduleActivity())
      .map((action, index, all): Action => ({
        label: action,
        icon: activityIcons[action],
        run: steps[action]!,
        separated: all[index - 1] === 'partecipate_in_the_work',
      })),
  )
  /** On an item several roles may lead to it, of which the user chooses. */
  const page = getPages().find(({ module, screen, role }) => module === modules.maintenance && screen === 'activity' && role === own)
  const to = computed(() => page && { name: page.name, params: { id: activity.value.id } })
  /** Missing for who has no role that could open it. */
  const open =
    fitting && !held.length ? undefined : () => openAsRole(modules.maintenance, 'activity', { params: { id: activity.value.id } }, fitting)

  return { actions, to, open }
}
