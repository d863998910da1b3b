/*
 * Lists, books and undoes warehouse movements, and manages the delivery notes that belong to them.
 * Booking is left to the saving object and undoing to the stock book, while the views shape the
 * answers. A note is not linked to its movements by id: they share a code within a group, and
 * `linesOf` follows that code both when a note is saved and when its PDF is made.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { TransportDocument } from '../../app/modules/wrh/records.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { deliveryNotePdf } from '../printouts/deliveryNote.ts'
import { requireFilled } from '../core/forms.ts'
import type { DeliveryNoteRecord, Sent } from '../records.ts'
import { refuse, refuseAsMissing } from '../core/refusal.ts'
import { ofOwnGroup, resource } from '../core/resource.ts'
import { mayActAs, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { stockBook } from '../warehouse/stock.ts'
import { warehouseViews } from '../warehouse/warehouseViews.ts'
import { movementSaving } from './movementSaving.ts'

const transportationProviders: TransportDocument['transportationProvider'][] = ['CARRIER', 'SENDER', 'RECIPIENT']

/** Warehouse movements and their transport documents. */
export const movements: Service = ({ at, records }) => {
  const api = at('vorkanta-warehouse')
  const { movements, deliveryNotes } = records
  const views = warehouseViews(records)
  const saving = movementSaving(records)
  // The routes for movements call this before they read or change anything. Delivery notes name
  // their writers in the resource below instead.
  const requireWorker = ({ caller }: Call) => requireRight(mayActAs(caller, userTypes.WRH_MANAGER))

  api.get('movements', call => {
    requireWorker(call)
    const { caller, query } = call
    // A missing bound leaves that side open, and both bounds are inclusive.
    const [from, to] = [query.number('fromTs') ?? 0, query.number('toTs') ?? Infinity]
    const found = movements.where(
      ({ groupId, movementTimestamp }) => groupId === caller.group.id && movementTimestamp >= from && movementTimestamp <= to,
    )
    // Newest first unless ASC is asked for.
    const direction = query.text('sortOrder') === 'ASC' ? 1 : -1
    // The id decides between equal timestamps, in the same direction. Descending, ids 4 and 9 of
    // the same moment give -1 * (4 - 9) = 5, so 9 comes first; this keeps pages stable.
    return pageOf(
      found.sort((one, other) => direction * (one.movementTimestamp - other.movementTimestamp || one.id - other.id)),
      query,
      {
        filters: {
          type: movement => movement.type,
          productId: movement => movement.productId,
          warehouseSourceId: movement => movement.sourceId,
          warehouseDestinationId: movement => movement.destinationId,
          supplierUUID: movement => movement.supplierId,
          customerUUID: movement => movement.customerId,
        },
      },
      views.movement,
    )
  })

  api.post('movements', call => {
    requireWorker(call)
    return { movements: saving.saveMovements(call.caller, call.body.records('movements')).map(views.movement) }
  })

  api.post('movements/manufacture', call => {
    requireWorker(call)
    return { movements: saving.saveManufacture(call.caller, call.body).map(views.movement) }
  })

  api.delete('movements/:id', call => {
    requireWorker(call)
    // `ownRecord` picks the movement for this caller, and a false result from `undo` becomes the
    // refusal.
    if (!stockBook(records).undo(ownRecord(call.caller, movements, call.params.id))) {
      refuse(400, 62, { en: 'The products have been moved on since.', it: 'Nel frattempo i prodotti sono stati spostati.' })
    }
  })

  // Takes just the two fields it needs, so it works for a stored note as well as for one that is
  // still being created.
  const linesOf = ({ groupId, movementCode }: Pick<DeliveryNoteRecord, 'groupId' | 'movementCode'>) =>
    movements.where(movement => movement.groupId === groupId && movement.code === movementCode)

  resource(api, 'deliveryNotes', deliveryNotes, {
    view: (note): Sent<TransportDocument> => note,
    // `note` is the stored record on an edit and undefined on creation.
    read({ body, caller }, note) {
      requireFilled(body, {
        number: 'transport_document_code',
        reasonForTransport: 'reason_for_transport',
        placeOfDestination: 'place_of_destination',
        pickUpTimestamp: 'pickup_date',
        transportationProvider: 'transportation_provider',
      })
      // An existing note keeps its code, so an edit can't move it to other movements. The code in
      // the body counts only on creation.
      const movementCode = note?.movementCode ?? body.text('movementCode')
      // Any line proves that the code exists in the caller's group, and the first one also
      // supplies the timestamp of the note.
      const [first] = linesOf({ groupId: caller.group.id, movementCode })
      if (!first) refuseAsMissing()
      // Checked on creation only, since on an edit the note found here would be the one being
      // edited.
      if (!note && views.movement(first!).deliveryNoteId) {
        refuse(409, 63, {
          en: 'This movement already has a transport document.',
          it: 'Questa movimentazione ha già un documento di trasporto.',
        })
      }
      // The pick-up time can be asserted because `requireFilled` has already demanded it. An
      // unknown provider falls back to SENDER, and an empty carrier or empty notes become null.
      return {
        movementCode,
        movementTimestamp: first!.movementTimestamp,
        number: body.text('number').trim(),
        reasonForTransport: body.text('reasonForTransport'),
        placeOfDestination: body.text('placeOfDestination'),
        pickUpTimestamp: body.number('pickUpTimestamp')!,
        transportationProvider: transportationProviders.find(type => type === body.text('transportationProvider')) ?? 'SENDER',
        carrier: body.text('carrier') || null,
        notes: body.text('notes') || null,
      }
    },
    writers: [userTypes.WRH_MANAGER],
    shared: ofOwnGroup,
  })

  api.get('deliveryNotes/:id/pdf', ({ caller, params, language }) => {
    const note = ownRecord(caller, deliveryNotes, params.id)
    // The lines are looked up when the PDF is requested, so it shows the movements that carry the
    // code at that moment.
    const data = deliveryNotePdf(note, caller.group, linesOf(note).map(views.movement), language)
    return { name: `${note.number}.pdf`, type: 'application/pdf', data }
  })
}
