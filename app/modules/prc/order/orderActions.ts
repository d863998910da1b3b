/*
 * Describes the actions on an order as data for its page. `isShown` decides from the situation
 * whether an action appears, `run` carries it out, and `place` tells to which section it belongs.
 * The functions keep no state of their own and work on the order they are given.
 */
import type { PageAction } from '../../prd/shared/run/actions'
import type { ProductionOrder } from '../orders/records'
import { refusalReported } from '@/core/server/server'
import { mayManageDocuments } from '../documents/documentRights'
import * as prcDocumentsModal from '../documents/prcDocumentsModal'
import * as editPrdInstanceModal from '../editPrdInstanceModal'
import { deleteOrderById, getOrder, orderPause, saveDocuments } from '../ProductionOrderService'

export interface Situation {
  order: ProductionOrder
  /**
   * Hides all actions but the pause, which goes by the order's status alone.
   */
  isArchived: boolean
}

/** All actions on an order, in the order of the buttons. */
export const orderActions: readonly PageAction<Situation>[] = [
  {
    label: 'delete_order',
    icon: 'fa-trash',
    place: 'tools',
    question: 'delete_order_question',
    warn: 'delete_order_warn',
    isLast: true,
    isShown: ({ isArchived }) => !isArchived,
    run: ({ order }) => deleteOrderById(order.id),
  },
  {
    label: 'pause',
    icon: 'fa-pause',
    place: 'tools',
    question: 'pause_order_question',
    isShown: ({ order }) => order.status === 'ACTIVE',
    // Success gives true; a failure is handed to `refusalReported`, whose outcome becomes the
    // result.
    run: ({ order }) => orderPause(order.id).then(() => true, refusalReported),
    // Asks the server again, as `order` still has the status from before. Any status but ACTIVE
    // will do, so an order that was concluded meanwhile counts as done too.
    isDone: async ({ order }) => (await getOrder(order.id)).status !== 'ACTIVE',
  },
  {
    label: 'edit_documents',
    icon: 'fa-pencil',
    place: 'documents',
    isShown: ({ isArchived }) => !isArchived && mayManageDocuments(),
    run: ({ order }) =>
      prcDocumentsModal.open(
        order.documents,
        documents => saveDocuments(order.id, documents),
        async () => (await getOrder(order.id)).documents,
      ),
  },
  {
    label: 'edit_production',
    icon: 'fa-pencil',
    place: 'production',
    isShown: ({ isArchived }) => !isArchived,
    run: ({ order }) => editPrdInstanceModal.editOrder(order),
  },
  {
    label: 'edit_properties',
    icon: 'fa-pencil',
    place: 'properties',
    on: ({ order }) => order.name,
    isShown: ({ isArchived }) => !isArchived,
    // The same editor as for 'edit_production'; only the mode differs.
    run: ({ order }) => editPrdInstanceModal.editOrder(order, 'PROP'),
  },
]
