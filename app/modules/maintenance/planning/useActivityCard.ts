/*
 * Provides an activity's card with its menu of actions, a link to the activity's page and a
 * function that opens it. The user's roles are worked out once, then cardActions selects the
 * actions whenever the activity changes. Running an action opens a dialog or a call; a changed
 * activity is written back into the given ref, which updates menu and link.
 */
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
import { activityIcons, changes, partecipate } from '../activityActions'
import { canUserScheduleActivity } from '../mntUtils'
import kind from '../requests/requestKind'
import * as editMntActivityPlanModal from '../shared/editMntActivityPlanModal'

/** `change`: the activity was changed. `repeat`: a new one was created. */
type Tell = Record<'change' | 'repeat', () => void>

/** Actions of an activity's card. Without `allowedRoles`, the user has the role of the page. */
export function useActivityCard(activity: Ref<PlannedActivity>, allowedRoles: readonly Role[] | undefined, tell: Tell) {
  // Undefined and empty differ from here on: undefined means the role of the current page, an
  // empty list that none of the roles given belongs here.
  const allowed = allowedRoles?.filter(({ code }) => moduleOfRole(code) === 'MNT' && code !== userTypes.MNT_OPERATOR)
  const own = getCurrentRouteRole()
  // On an administrator's own page the list is empty, so close, which needs a role, isn't offered
  // there. Given a list of roles, a system administrator also counts as ADMIN and gets it.
  const roles: (RoleCode | null)[] = allowed
    ? [...allowed.map(({ code }) => code), ...(isSystemAdmin() ? [userTypes.ADMIN] : [])]
    : own === userTypes.ADMIN
      ? []
      : [own]

  // If the dialog is cancelled, the activity stays as it is and nothing is reported. Otherwise the
  // ref is set first, so listeners already find the new activity.
  async function run(change: (activity: PlannedActivity) => Promise<PlannedActivity | undefined>) {
    const changed = await change(activity.value)
    if (!changed) return
    activity.value = changed
    tell.change()
  }
  // Partial, because actions found only on the page, such as fill, have no step. An action added
  // to the card's rules needs one here, since the menu asserts that it exists.
  const steps: Partial<Record<ActivityAction, () => unknown>> = {
    async partecipate_in_the_work() {
      const request = await partecipate(activity.value)
      if (request) activity.value = { ...activity.value, request }
    },
    async repeat() {
      if (await editMntActivityPlanModal.repeat(activity.value.id)) tell.repeat()
    },
    // The planner (operator) can't be called.
    video_call() {
      // Operators are removed only from the copy used to find whom to call; the call itself gets
      // the whole request.
      const { request } = activity.value
      return callOther(kind, request, othersIn(kind, { ...request, operators: [] }))
    },
    ...Object.fromEntries(Object.entries(changes).map(([action, change]) => [action, () => run(change)])),
  }

  // The separator is set after filtering, so it follows partecipate_in_the_work even if repeat is
  // left out and rescheduling comes next.
  const actions = computed(() =>
    cardActions(activity.value.request, roles)
      .filter(action => action !== 'repeat' || canUserScheduleActivity())
      .map((action, index, all): Action => ({
        label: action,
        icon: activityIcons[action],
        run: steps[action]!,
        separated: all[index - 1] === 'partecipate_in_the_work',
      })),
  )
  /** The activity's page in the role of the current page; elsewhere `open` lets the user choose a role. */
  const page = getPages().find(({ module, screen, role }) => module === modules.maintenance && screen === 'activity' && role === own)
  // Undefined if the current role has no page for activities; the card can then use open instead.
  const to = computed(() => page && { name: page.name, params: { id: activity.value.id } })
  /** Undefined if none of the user's roles can open the activity. */
  const open =
    allowed && !roles.length ? undefined : () => openAsRole(modules.maintenance, 'activity', { params: { id: activity.value.id } }, allowed)

  return { actions, to, open }
}
