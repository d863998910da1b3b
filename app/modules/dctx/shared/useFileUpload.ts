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
  /** Progress from 0 to 1. */
  share: number
  cancel: () => void
}

/** Uploads a file, and puts it into the slot when the upload is complete. */
export function useFileUpload(slot: () => FileSlot) {
  const upload = shallowReactive({
    /** The running upload. */
    sending: undefined as Sending | undefined,
    /** Why the last upload has failed. */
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
        Object.assign(slot(), { id, fileName: name, fileDimension: size })
      } catch (error) {
        if (!(error instanceof ServerError)) throw error
        if (off.signal.aborted) return
        upload.failure = error.body?.message ?? t('file_not_arrived')
      } finally {
        upload.sending = undefined
      }
    },

    /** Photos may exceed the size limit for files. */
    async takePhoto() {
      const photo = await deviceUtil.takePicture().catch((error: unknown) => debug('Camera', error))
      if (photo) await upload.send(new File([photo], `${writeDate(new Date(), 'yyyy-MM-dd HH.mm.ss')}.jpg`, { type: photo.type }))
    },
  })

  // Cancels the upload when the form is closed.
  onScopeDispose(() => upload.sending?.cancel())
  return upload
}
