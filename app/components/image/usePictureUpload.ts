import type { ImageId } from '@/core/ids'
import { shallowRef } from 'vue'
import { useFieldValidity } from '@/core/forms/validity'
import { debug } from '@/core/log'
import { uploadImage } from '@/core/organisation/ImagesService'
import { reported } from '@/core/server/server'
import { appConfig } from '@/core/settings'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { writeSize } from '@/core/utils'
import { deviceUtil } from '@/device/device'

/** Uploads a chosen file or a photo, and calls `uploaded` with its id. */
export function usePictureUpload(uploaded: (id: ImageId) => void) {
  const sending = shallowRef<'file' | 'photo'>()

  // The form can't be saved during an upload.
  useFieldValidity(() => sending.value === undefined)

  async function send(from: 'file' | 'photo', picture: Blob) {
    sending.value = from
    try {
      uploaded((await uploadImage(picture)).id)
    } finally {
      sending.value = undefined
    }
  }

  function sendFile(file?: File) {
    if (!file) return
    if (file.size > appConfig.maxImageSize) {
      showToast('error', t('too_large_file') + writeSize(appConfig.maxImageSize))
      return
    }
    send('file', file).catch(reported)
  }

  /** Handles `change` of a file input. */
  function choose({ target }: Event) {
    const input = target as HTMLInputElement
    const file = input.files?.[0]
    // Otherwise, choosing the same file again wouldn't trigger `change`.
    input.value = ''
    sendFile(file)
  }

  async function takePhoto() {
    const photo = await deviceUtil.takePicture().catch((error: unknown) => debug('Camera', error))
    if (!photo) return
    await send('photo', photo).catch((error: unknown) => {
      debug('Photograph', error)
      showToast('error', t('error_upload_image'))
    })
  }

  return { sending, choose, sendFile, takePhoto }
}
