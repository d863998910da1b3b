import type { DraftLine } from './movementDraft'
import { reported } from '@/core/server/server'
import { limitConcurrency } from '@/items/trees/limitConcurrency'
import { getProductById } from '../WrhWarehousesService'

/** Reloads the products of the lines, whose stock other users may have changed. */
export async function refreshStock(lines: DraftLine[]) {
  const { run } = limitConcurrency(4)
  await Promise.all(
    lines.map(async line => {
      const known = line.product
      if (!known || !('id' in known)) return
      const now = await run(() => getProductById(known.id)).catch(reported)
      if (now && line.product === known) line.product = now
    }),
  )
}
