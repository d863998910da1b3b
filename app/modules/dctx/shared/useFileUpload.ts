import type { FileSlot } from '../records'
import { onScopeDispose, shallowReactive } from 'vue'
import { writeDate } from '@/core/dates/dates'
import { debug } from '@/core/log'
import { ServerError } from '@/core/server/server'
import { appConfig } from '@/core/settings'
import { t } from '@/core/texts/translationsService'
import { showToast } from '@/core/toasts/toasts'
import { writeSize } from '@/core/utils'
import { deviceUtil } from '@/device/device'
import { uploadFile } from '../DocumentsService'

interface Sending {
  name: string
  /** From 0 to 1. */
  share: number
  cancel: () => void
}

/** Sends a file into a slot, which holds it once it has arrived whole. */
export function useFileUpload(slot: FileSlot) {
  const upload = shallowReactive({
    /** Missing while nothing is on its way. */
    sending: undefined as Sending | undefined,
    /** Why the last file isn't here. */
    failure: '',

    async choose(file?: File) {
      if (!file || upload.sending) return
      if (file.size <= appConfig.maxFileSize) return upload.send(file)
      upload.failure = ''
      showToast('error', t('too_large_file') + writeSize(appConfig.maxFileSize))
    },

    async send(file: File) {
      upload.failure = ''
      const off = new AbortController()
      const sending: Sending = shallowReactive({ name: file.name, share: 0, cancel: () => off.abort() })
      upload.sending = sending
      try {
        const { id, name, size } = await uploadFile(file, { signal: off.signal, onProgress: share => (sending.share = share) })
        Object.assign(slot, { id, fileName: name, fileDimension: size })
      } catch (error) {
        if (!(error instanceof ServerError)) throw error
        if (off.signal.aborted) return
        upload.failure = error.body?.message ?? t('file_not_arrived')
      } finally {
        upload.sending = undefined
      }
    },

    /** Of whatever size the camera makes it. */
    async takePhoto() {
      const photo = await deviceUtil.takePicture().catch((error: unknown) => debug('Camera', error))
      if (photo) await upload.send(new File([photo], `${writeDate(new Date(), 'yyyy-MM-dd HH.mm.ss')}.jpg`, { type: photo.type }))
    },
  })

  // Nobody waits any more for a file whose form is gone.
  onScopeDispose(() => upload.sending?.cancel())
  return upload
}
