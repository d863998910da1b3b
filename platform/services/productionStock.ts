/*
 * Lists, books and undoes the warehouse movements of a production. Every route finds the
 * production through the same lookup, and those that change something then ask for a role.
 * Movements are saved first and get the id of their production afterwards; the list and the undo
 * find them by that id alone. The manufactured products can be booked once, after the production
 * has ended.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { workers } from '../production/productionNotices.ts'
import { productionRights } from '../production/productionRights.ts'
import type { MovementRecord, ProductionRecord } from '../records.ts'
import { refuse, refuseAsMissing } from '../core/refusal.ts'
import { mayActAs, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { stockBook } from '../warehouse/stock.ts'
import { warehouseViews } from '../warehouse/warehouseViews.ts'
import { movementSaving } from './movementSaving.ts'

/** The warehouse movements of productions. */
export const productionStock: Service = ({ at, records }) => {
  const { get, post, delete: remove } = at('vorkanta-production')
  const { movements, productions } = records
  const rights = productionRights(records)
  const saving = movementSaving(records)
  const views = warehouseViews(records)

  /** Warehouse managers have access even without a role on the line. */
  const runAt = (call: Call<'id'>) =>
    mayActAs(call.caller, userTypes.WRH_MANAGER) ? ownRecord(call.caller, productions, call.params.id) : rights.runAt(call)
  const movementsOf = ({ id }: ProductionRecord) => movements.where(({ productionId }) => productionId === id)
  // The link lasts only if `booked` holds the stored records themselves, since the id is written
  // straight onto them.
  function keepFor(run: ProductionRecord, booked: MovementRecord[]) {
    for (const movement of booked) movement.productionId = run.id
  }

  get('productionInstances/:id/movements', call =>
    pageOf(
      movementsOf(runAt(call)).sort((one, other) => other.movementTimestamp - one.movementTimestamp),
      call.query,
      {},
      views.movement,
    ),
  )

  post('productionInstances/:id/movements', call => {
    const run = runAt(call)
    requireRight(mayActAs(call.caller, userTypes.WRH_MANAGER, ...workers))
    // Lines with quantity 0 are skipped.
    keepFor(
      run,
      saving.saveMovements(
        call.caller,
        call.body.records('movements').filter(sent => sent.number('qty') !== 0),
      ),
    )
  })

  remove('productionInstances/:id/movements/:moveId', call => {
    const run = runAt(call)
    requireRight(mayActAs(call.caller, userTypes.WRH_MANAGER))
    // Searches only this production, so the id of a movement that belongs to another one counts as
    // missing. Ids are compared as text because the path supplies text.
    const movement = movementsOf(run).find(({ id }) => String(id) === call.params.moveId) ?? refuseAsMissing()
    // The stock book tells by its result whether it could take the movement back, and a failure
    // becomes a refusal.
    if (!stockBook(records).undo(movement))
      refuse(400, 62, { en: 'The products have been moved on since.', it: 'Nel frattempo i prodotti sono stati spostati.' })
  })

  post('productionInstances/:id/manufacturedProductsMovements', call => {
    const run = runAt(call)
    requireRight(mayActAs(call.caller, userTypes.WRH_MANAGER))
    if (!run.endTime) refuse(400, 96, { en: 'The production has not ended yet.', it: 'La produzione non è ancora terminata.' })
    if (run.manufactured)
      refuse(409, 97, {
        en: 'The movements of this production have already been carried out.',
        it: 'Le movimentazioni di questa produzione sono già state eseguite.',
      })
    keepFor(run, saving.saveManufacture(call.caller, call.body))
    // Set last, so that a refusal while saving leaves the production open for another attempt.
    run.manufactured = true
  })
}
