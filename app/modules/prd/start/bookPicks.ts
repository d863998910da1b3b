import type { MovementLine } from '../../wrh/records'
import type { ProductionId } from '../records'
import { allRows } from '@/core/server/allRows'
import { isInDoubt, ServerError } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { areBooked } from '../../wrh/movements/bookedLines'
import { getMovements, prodMovements } from '../ProductionService'

/** After a lost response: whether all movements were booked; undefined if that can't be checked. Lines without a quantity book nothing. */
async function areMovementsBooked(id: ProductionId, movements: MovementLine[]) {
  const booked = await allRows(page => getMovements(id, page)).catch((error: unknown) => {
    if (!(error instanceof ServerError)) throw error
    return undefined
  })
  return (
    booked
    && areBooked(
      movements.filter(({ qty }) => qty),
      booked,
    )
  )
}

/** Moves the selected materials to the line, whose production is running already. Failures only show a message. */
export async function bookPicks(id: ProductionId, movements: MovementLine[]) {
  try {
    await prodMovements(id, movements)
  } catch (error) {
    if (!(error instanceof ServerError)) throw error
    const isDone = isInDoubt(error) ? await areMovementsBooked(id, movements) : false
    if (isDone) return
    const { message, violationReport = {} } = error.body ?? {}
    const outcome = t(isDone === undefined ? 'materials_maybe_moved' : 'materials_not_moved')
    showToast('error', [outcome, message, ...Object.values(violationReport).flat()].filter(Boolean).join(' '))
  }
}
