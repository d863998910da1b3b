import type { OrderStageId, Request } from '../records'
import type { RequestKind } from '../kinds'
import type { RequestAction } from './rules'
import { confirmLightly } from '@/core/dialogs/confirm'
import { reported, ServerError } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import * as completeRequestModal from '../completeRequestModal'
import * as requestModal from '../requestModal'

/** What the server says when somebody else was first. */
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

/**
 * Asks before it takes a request in charge. A refusal keeps the question open, unless somebody is told of it who then
 * shows how the request stands.
 */
export async function accept({ client }: RequestKind, { id }: Request, refused?: () => void) {
  let accepted: Request | undefined
  await confirmLightly(t('accept_request_question'), async () => {
    try {
      accepted = await client.acceptRequest(id)
    } catch (error) {
      if (!refused) throw error
      reported(error)
      if (error instanceof ServerError && error.body?.code === acceptedMeanwhile) refused()
    }
  })
  return accepted
}

/** What card and page do alike; each answers with the request as it is then, or nothing when it stays as it was. */
export const perform = {
  edit_request: (kind: RequestKind, request: Request, stageId?: OrderStageId) => requestModal.edit(request, kind.module, stageId),
  close: (kind: RequestKind, request: Request) => completeRequestModal.open(request, kind.module),
  edit_closure: (kind: RequestKind, request: Request) => completeRequestModal.open(request, kind.module),
}
