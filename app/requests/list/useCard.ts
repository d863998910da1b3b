import type { Role } from '@/core/records'
import type { Action } from '@/core/views/ActionsMenu.vue'
import type { RequestKind } from '../kinds'
import type { OrderStageId, Request } from '../records'
import { computed, type Ref } from 'vue'
import { userTypes } from '@/core/constants'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { isSystemAdmin, moduleOfRole } from '@/core/session/authUserUtils'
import { openAsRole } from '@/users/openAsRole'
import { callSomebody } from '../actions/calls'
import { accept, actionIcons, perform } from '../actions/perform'
import { actionsOf } from '../actions/rules'

export interface CardInputs {
  kind: RequestKind
  /** The user's roles on the item of the page; default: the role of the page. */
  allowedRoles?: readonly Role[] | null
  /** The stage of a production order, if the request is shown with one. */
  stageId?: OrderStageId
}

type CardEvent = 'statusChange' | 'change' | 'accepted'
export type CardEvents = (event: CardEvent) => void

/** Data and actions of a request's card. */
export function useCard(request: Ref<Request>, { kind, allowedRoles, stageId }: CardInputs, tell: CardEvents) {
  const module = moduleOfRole(kind.operator)
  const matchingRoles = allowedRoles?.filter(({ code }) => moduleOfRole(code) === module)
  const userRoles = matchingRoles
    ? [...matchingRoles.map(({ code }) => code), ...(isSystemAdmin() ? [userTypes.ADMIN] : [])]
    : [getCurrentRouteRole()]

  async function run(change: () => Promise<Request | undefined>, ...events: CardEvent[]) {
    const changed = await change()
    if (!changed) return
    request.value = changed
    events.forEach(event => tell(event))
  }
  const steps = {
    edit_request: () => run(() => perform.edit_request(kind, request.value, stageId), 'change'),
    accept_request: () => run(() => accept(kind, request.value), 'statusChange', 'accepted'),
    close: () => run(() => perform.close(kind, request.value), 'statusChange'),
    edit_closure: () => run(() => perform.edit_closure(kind, request.value), 'change'),
    video_call: () => callSomebody(kind, request.value),
  }

  const allowed = computed(() => actionsOf(request.value, userRoles))
  /** Accepting a request is a button of its own beside the menu. */
  const acceptance = computed(() => (allowed.value.includes('accept_request') ? steps.accept_request : undefined))
  const actions = computed((): Action[] => {
    const offered = allowed.value.flatMap(label =>
      label in steps && label !== 'accept_request' ? { label, icon: actionIcons[label], run: steps[label as keyof typeof steps] } : [],
    )
    return offered.length || acceptance.value
      ? offered
      : [{ label: 'no_action_available', icon: 'fa-ban', run: () => undefined, isDisabled: true }]
  })
  /** Link target of the request's page. */
  const page = computed(() => ({
    module: kind.module,
    screen: 'request',
    roles: matchingRoles,
    target: { params: { id: request.value.id }, query: stageId === undefined ? {} : { instanceStageId: stageId } },
  }))
  const open = () => openAsRole(page.value.module, page.value.screen, page.value.target, matchingRoles)

  const category = computed(() => request.value[kind.categoryField]?.description)

  return { acceptance, actions, category, page, open }
}
