import type { OrderStageId, Request } from '../records'
import type { RequestKind } from '../kinds'
import type { RequestAction } from './rules'
import { confirm } from '@/core/dialogs/confirm'
import { getCurrentRouteRole } from '@/core/pages/routeRolesUtils'
import { isRefusal, reported, ServerError } from '@/core/server/server'
import { isYou } from '@/core/session/authUserUtils'
import { t, type TextKey } from '@/core/texts/translationsService'
import * as completeRequestModal from '../completeRequestModal'
import * as requestModal from '../requestModal'

/** Error code of the server: somebody else has already accepted the request. */
const acceptedMeanwhile = 91

export const actionIcons: Record<RequestAction, string> = {
  edit_request: 'fa-pencil',
  accept_request: 'fa-thumbs-up',
  close: 'fa-lock',
  edit_closure: 'fa-pencil',
  video_call: 'fa-video-camera',
  enter_in_the_request: 'fa-sign-in',
  ask_manager_support: 'fa-black-tie',
  ask_supervisor_support: 'fa-life-ring',
  add_maintenance_assistance: 'fa-user-plus',
  manage_replacements: 'fa-wrench',
}

interface AcceptOptions {
  question?: TextKey
  refused?: () => void
}

/**
 * Accepts a request after a confirmation. If the server refuses, the dialog stays open; with `refused`, it closes, and
 * `refused` is called if somebody else has accepted the request, to reload it.
 */
export async function accept(kind: RequestKind, { id }: Request, { question = 'accept_request_question', refused }: AcceptOptions = {}) {
  let accepted: Request | undefined
  async function run() {
    try {
      accepted = await kind.client.acceptRequest(id)
    } catch (error) {
      if (!refused || !isRefusal(error)) throw error
      reported(error)
      if (error instanceof ServerError && error.body?.code === acceptedMeanwhile) refused()
    }
  }
  async function isDone() {
    const now = await kind.client.getRequestById(id, getCurrentRouteRole())
    const isOwn = now.currentStatus !== 'PENDING' && Boolean(now[kind.participantsField]?.some(({ user }) => isYou(user)))
    if (isOwn) accepted = now
    return isOwn
  }
  await confirm(t(question), run, { isHarmless: true, isDone })
  return accepted
}

/** Actions shared by card and page. They return the changed request, or undefined if the user cancels. */
export const perform = {
  edit_request: (kind: RequestKind, request: Request, stageId?: OrderStageId) => requestModal.edit(request, kind.module, stageId),
  close: (kind: RequestKind, request: Request) => completeRequestModal.open(request, kind.module),
  edit_closure: (kind: RequestKind, request: Request) => completeRequestModal.open(request, kind.module),
}
