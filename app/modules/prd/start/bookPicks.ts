import type { MovementLine } from '../../wrh/records'
import type { ProductionId } from '../records'
import { reported, ServerError } from '@/core/server/server'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { getMovements, prodMovements } from '../ProductionService'

const isBooked = async (id: ProductionId) => Boolean((await getMovements(id, { pag: 1, lim: 1 }).catch(reported))?.results.length)

/** Brings the picked materials to a line that runs already: a failure is told, and stops nothing. */
export async function bookPicks(id: ProductionId, movements: MovementLine[]) {
  try {
    await prodMovements(id, movements)
  } catch (error) {
    if (!(error instanceof ServerError)) throw error
    // Without an answer it may have been done all the same.
    if (!error.body && (await isBooked(id))) return
    const { message, violationReport = {} } = error.body ?? {}
    showToast('error', [t('materials_not_moved'), message, ...Object.values(violationReport).flat()].filter(Boolean).join(' '))
  }
}
