import type { Sku } from '../../app/items/records.ts'
import { itemTree } from './itemTree.ts'
import { itemViews, qrText } from './itemViews.ts'
import type { Records, Sent, SkuRecord, UserRecord } from '../records.ts'

/** The id of the image with a SKU's QR code. The image isn't stored, but drawn for each request. */
export const skuQrCodeIdOf = (skuId: number) => 900_000 + skuId

export const skuQrTextOf = (records: Records, { id, groupId }: SkuRecord) => qrText(records, groupId, 'sku', id)

export const billOf = ({ materials }: SkuRecord) => ({ items: materials ?? [] })

/** Converts SKUs to the JSON that the program reads, with the roles of one user on their lines. */
export function skuViews(records: Records, user: UserRecord) {
  const { short } = itemViews(records, itemTree(records.items), user)

  return (sku: SkuRecord): Sent<Sku> => {
    const { id, code, description, imageIds, mainImageId, active, theoreticalSpeed, conversionFactor, targetSpeed } = sku
    const family = records.skuFamilies.find(sku.familyId)
    return {
      id,
      code,
      description,
      mainImageId,
      active,
      theoreticalSpeed,
      conversionFactor,
      targetSpeed,
      images: imageIds,
      qrCodeId: skuQrCodeIdOf(id),
      family: family ? { id: family.id, description: family.description } : null,
      lineAssociations: sku.lines.flatMap(({ lineId, ...values }) => {
        const line = records.items.find(lineId)
        return line ? { line: short(line) as Sent<Sku>['lineAssociations'][number]['line'], ...values } : []
      }),
      bom: sku.materials && billOf(sku),
    }
  }
}
