import { ownRecord } from '../rights.ts'
import type { Service } from '../server.ts'

/** The products that are made on the lines. */
export const skus: Service = ({ at, records: { skus } }) => {
  at('vorkanta-sku').get('sku/:id', ({ caller, params }) => ({ ...ownRecord(caller, skus, params.id), lineAssociations: [] }))
}
