import type { ImageId } from '@/core/ids'
import { computed, shallowRef } from 'vue'
import { getImageById } from '@/core/organisation/ImagesService'
import { isStarting } from '@/core/views/starting'

/** The address of a stored picture, empty while there is none or after it turned out to be broken. */
export function usePicture(imageId: () => ImageId | null | undefined) {
  const address = computed(() => getImageById(imageId()))
  const broken = shallowRef<string>()
  return {
    picture: computed(() => (isStarting.value || address.value === broken.value ? '' : address.value)),
    drop: () => void (broken.value = address.value),
  }
}
