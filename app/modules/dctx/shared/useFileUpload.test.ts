/*
 * Checks that the size limit of `useFileUpload` binds chosen files but not photos, with the same
 * oversized content for both. A fake device supplies the photo, and a mocked service counts the
 * uploads.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { appConfig } from '@/core/settings'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { useFileUpload } from './useFileUpload'

/**
 * Hoisted because `vi.mock` runs before the imports and needs it by then.
 */
const uploadFile = vi.hoisted(() => vi.fn((file: File) => Promise.resolve({ id: 1, name: file.name, size: file.size })))
vi.mock('../DocumentsService', () => ({ uploadFile }))

/**
 * One byte above the limit, the smallest size that `choose` turns down.
 */
const large = new Blob([new Uint8Array(appConfig.maxFileSize + 1)])

it.each<[string, (upload: ReturnType<typeof useFileUpload>) => Promise<unknown>, number]>([
  ['a chosen file that is too large waits outside', upload => upload.choose(new File([large], 'plan.pdf')), 0],
  ['a photo goes out at whatever size it has', upload => upload.takePhoto(), 1],
])('%s', async (_, act, sent) => {
  uploadFile.mockClear()
  replaceDevice(fakeDevice({ takePicture: () => Promise.resolve(large) }).device)
  const slot = { languages: [] }
  // The scope is needed because `useFileUpload` registers a clean-up with `onScopeDispose`.
  await act(effectScope().run(() => useFileUpload(() => slot))!)
  expect(uploadFile).toHaveBeenCalledTimes(sent)
  expect('id' in slot).toBe(sent > 0)
})
