import { refuseAsMissing } from '../refusal.ts'
import type { Service } from '../server.ts'

/** The products that are made on the lines. */
export const skus: Service = ({ at, records: { skus } }) => {
  at('vorkanta-sku').get('sku/:id', ({ caller, params }) => {
    const { groupId, ...sku } = skus.get(params.id)
    return groupId === caller.group.id ? { ...sku, lineAssociations: [] } : refuseAsMissing()
  })
}
