import type { CallModule } from '@/calls/records'
import type { Item } from '@/items/records'
import type { OrderStageId, Request, RequestDraft } from './records'
import { openDialog } from '@/core/dialogs/dialogs'
import { kindOf } from './kinds'

export interface OpeningOptions {
  /** The stage of a production order that it belongs to. */
  stageId?: OrderStageId
  /** The only items to choose from. */
  availableItems?: Pick<Item, 'id' | 'name'>[]
  /** Of these, the ones that have an open request already. */
  activeItemRequests?: { itemId: Item['id'] }[]
}

const load = () => import('./editor/EditRequestDialog.vue')

/** Asks for a new request; an item that is given stays. */
export const open = async (request: RequestDraft | undefined, module: CallModule, options: OpeningOptions = {}) =>
  openDialog(load, { request: request ?? {}, kind: await kindOf(module), ...options })

export const edit = async (request: Request, module: CallModule, stageId?: OrderStageId) =>
  openDialog(load, { request, kind: await kindOf(module), stageId })
