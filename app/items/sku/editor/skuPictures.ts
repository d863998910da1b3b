import type { ImageId } from '@/core/ids'
import type { Sku } from '../../records'

/** If there are pictures, one of them is always the main one. */
type Pictured = Pick<Sku, 'images'> & Partial<Pick<Sku, 'mainImageId'>>

export function addPicture(sku: Pictured, id: ImageId) {
  sku.images.push(id)
  sku.mainImageId ??= id
}

export function removePicture(sku: Pictured, index: number) {
  const [id] = sku.images.splice(index, 1)
  if (id === sku.mainImageId) sku.mainImageId = sku.images[0] ?? null
}
