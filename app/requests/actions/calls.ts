import type { RequestKind } from '../kinds'
import type { Request, RequestParticipant } from '../records'
import { mayCall, startVideoCall } from '@/calls/PhoneRtcService'
import { isYou } from '@/core/session/authUserUtils'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import * as chooseUserModal from '../chooseUserModal'

/** All other participants with their roles. */
export function othersIn({ participantsField, operator }: RequestKind, request: Request): Required<RequestParticipant>[] {
  const operators = (request.operators ?? []).map(({ user }) => ({ user, role: { code: operator } }))
  return [...operators, ...((request[participantsField] ?? []) as Required<RequestParticipant>[])].filter(({ user }) => !isYou(user))
}

/** Calls the other participant of a request; asks if there are several. */
export async function callSomebody(kind: RequestKind, request: Request, others = othersIn(kind, request)) {
  if (!mayCall()) return
  const [only, another] = others
  const user = only && !another ? only.user : await chooseUserModal.open(others)
  if (user) startVideoCall({ userId: user.vrkId, request, moduleCode: kind.module })
}

/** Like `callSomebody`, but shows a warning if there are no other participants. */
export async function callOther(kind: RequestKind, request: Request, others = othersIn(kind, request)) {
  if (!mayCall()) return
  if (others.length) await callSomebody(kind, request, others)
  else showToast('warning', t('not_present_other_users'))
}
