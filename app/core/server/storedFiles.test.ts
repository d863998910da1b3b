/*
 * Runs `openOnPhone` against a stubbed `fetch` and a fake device, whose journal shows whether the
 * address was opened as a link or its content saved.
 */
import { expect, it, vi } from 'vitest'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import { t } from '../texts/translationsService'
import { toasts } from '../toasts/toasts'
import { openOnPhone } from './storedFiles'

// The Word type contains "xml" too, but after "open" rather than "/" or "+", so it still counts as
// free of markup and opens as a link.
it.each([
  ['image/png', 'link | https://platform.example/files/7?token=t'],
  ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'link | https://platform.example/files/7?token=t'],
  ['image/svg+xml', 'file | plan | image/svg+xml'],
  ['text/html', 'file | plan | text/html'],
  ['application/xhtml+xml', 'file | plan | application/xhtml+xml'],
])('a phone gets %s as: %s', async (type, seen) => {
  const { device, journal } = fakeDevice()
  replaceDevice(device)
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('content', { headers: { 'Content-Type': type } })))
  await openOnPhone('https://platform.example/files/7?token=t', 'plan')
  expect(journal).toEqual([seen])
})

it('tells when the phone stores no file', async () => {
  replaceDevice(fakeDevice({ saveFile: () => Promise.reject(new Error('No permission')) }).device)
  // Only a markup type gets as far as `saveFile`; with `image/png` the link would open and nothing
  // would be rejected.
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('content', { headers: { 'Content-Type': 'image/svg+xml' } })))
  await openOnPhone('https://platform.example/files/7?token=t', 'plan')
  expect(toasts.at(-1)).toMatchObject({ kind: 'error', text: t('file_not_saved') })
})
