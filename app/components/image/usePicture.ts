import type { ImageId } from '@/core/ids'
import { computed, shallowRef } from 'vue'
import { getImageById } from '@/core/organisation/ImagesService'
import { isStarting } from '@/core/views/starting'

/** URL of a stored picture; empty if there is none or it can't be loaded. */
export function usePicture(imageId: () => ImageId | null | undefined) {
  const address = computed(() => getImageById(imageId()))
  const broken = shallowRef<string>()
  return {
    picture: computed(() => (isStarting.value || address.value === broken.value ? '' : address.value)),
    drop: () => void (broken.value = address.value),
  }
}
