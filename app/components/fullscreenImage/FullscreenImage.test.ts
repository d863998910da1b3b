import type { ImageId } from '@/core/ids'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import FullscreenImage from './FullscreenImage.vue'
import { getImages, setImages } from './FullscreenImagesService'

const broken = 'broken'
vi.mock('@/core/organisation/ImagesService', () => ({ getImageById: (id: string) => id }))
vi.mock('./slides', () => ({
  slideOf: (src: string) => (src === broken ? Promise.reject(new Error()) : Promise.resolve({ src, width: 40, height: 30 })),
}))

async function show(images: ImageId[], index?: number) {
  setImages(images, index)
  const view = mount(FullscreenImage, { global: { plugins: [Quasar] }, attachTo: document.body })
  await vi.dynamicImportSettled()
  await flushPromises()
  return view
}
const ids = (...names: string[]) => names as unknown as ImageId[]
const shown = () => document.querySelector('.fullscreen-image')?.textContent?.trim()

it.each([
  ['the asked picture', 2, '3 / 3'],
  ['the first one without an index', undefined, '1 / 3'],
])('opens with %s', async (_, index, counter) => {
  const view = await show(ids('a', 'b', 'c'), index)
  expect(shown()).toContain(counter)
  view.unmount()
})

it('returns the focus to the opener', async () => {
  const opener = document.body.appendChild(document.createElement('button'))
  opener.focus()
  const view = await show(ids('a', 'b'))
  const next = document.querySelector<HTMLElement>('.picture-next')!
  next.focus()
  expect(document.activeElement).toBe(next)
  view.unmount()
  expect(document.activeElement).toBe(opener)
})

it('shows an error for a missing picture, and allows landscape on a phone', async () => {
  const { device, journal } = fakeDevice()
  replaceDevice(device)
  const view = await show(ids('a', broken, 'c'))
  expect(shown()).toBe('error_load_image')
  expect(journal).toEqual(['orientation | free'])

  document.querySelector<HTMLElement>('.fullscreen-image button')!.click()
  expect(getImages()).toBeUndefined()
  view.unmount()
  expect(journal).toEqual(['orientation | free', 'orientation | default'])
})
