import type { ImageId } from '@/core/ids'
import { expect, it } from 'vitest'
import { addPicture, removePicture } from './skuPictures'

const ids = (...values: number[]) => values as ImageId[]

it('always has a main picture while there is one', () => {
  const sku: Parameters<typeof addPicture>[0] = { images: [] }
  for (const id of ids(7, 8, 9)) addPicture(sku, id)
  expect(sku).toEqual({ images: [7, 8, 9], mainImageId: 7 })
  removePicture(sku, 1)
  expect(sku).toEqual({ images: [7, 9], mainImageId: 7 })
  removePicture(sku, 0)
  expect(sku).toEqual({ images: [9], mainImageId: 9 })
  removePicture(sku, 0)
  expect(sku).toEqual({ images: [], mainImageId: null })
})
