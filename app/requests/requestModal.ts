import type { CallModule } from '@/calls/records'
import type { Item } from '@/items/records'
import type { OrderStageId, Request, RequestDraft } from './records'
import { openDialog } from '@/core/dialogs/dialogs'
import { kindOf } from './kinds'

export interface OpeningOptions {
  /** Stage of a production order to which the request belongs. */
  stageId?: OrderStageId
  /** Limits the choice to these items. */
  availableItems?: Pick<Item, 'id' | 'name'>[]
  /** Those of these items that already have an open request. */
  activeItemRequests?: { itemId: Item['id'] }[]
}

const load = () => import('./editor/EditRequestDialog.vue')

/** Opens the form for a new request. A preset item can't be changed. */
export const open = async (request: RequestDraft | undefined, module: CallModule, options: OpeningOptions = {}) =>
  openDialog(load, { request: request ?? {}, kind: await kindOf(module), ...options })

export const edit = async (request: Request, module: CallModule, stageId?: OrderStageId) =>
  openDialog(load, { request, kind: await kindOf(module), stageId })
