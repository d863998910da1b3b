import type { FileId, ImageId } from '@/core/ids'
import { shallowRef } from 'vue'

interface Shown {
  images: readonly (ImageId | FileId)[]
  currentIndex: number
  isFile: boolean
}

const shown = shallowRef<Shown>()

/** Shows pictures in full screen, starting with `currentIndex`. With `isFile`, the ids belong to document files. */
export function setImages(images: readonly ImageId[], currentIndex?: number, isFile?: false): void
export function setImages(images: readonly FileId[], currentIndex: number | undefined, isFile: true): void
export function setImages(images: readonly (ImageId | FileId)[], currentIndex = 0, isFile = false) {
  shown.value = { images, currentIndex, isFile }
}

export const getImages = () => shown.value?.images
export const getCurrentIndex = () => shown.value?.currentIndex
export const isFile = () => shown.value?.isFile ?? false
export const close = () => (shown.value = undefined)
