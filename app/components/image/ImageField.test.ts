import type { Device } from '@/device/device'
import { flushPromises, mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { beforeEach, expect, it, vi } from 'vitest'
import { toasts } from '@/core/toasts/toasts'
import { replaceDevice } from '@/device/device'
import { fakeDevice } from '@/device/fakeDevice'
import ImageField from './ImageField.vue'

const tooLarge = new File([new Uint8Array(10_485_761)], 'line.png', { type: 'image/png' })
const givesUp = () => Promise.reject(new Error('User cancelled photos app'))
const photograph: Device['takePicture'] = () => Promise.resolve(new Blob(['picture']))

beforeEach(() => void toasts.splice(0))

function field(takePicture: Device['takePicture'], status: number) {
  replaceDevice(fakeDevice({ takePicture }).device)
  const server = vi.fn(() => Promise.resolve(Response.json({ id: 41 }, { status })))
  vi.stubGlobal('fetch', server)
  return { server, wrapper: mount(ImageField, { props: { modelValue: 7 as never }, global: { plugins: [Quasar] } }) }
}

it.each([
  ['that arrives', photograph, 200, [[41]], []],
  ['that the server refuses', photograph, 500, undefined, ['error_upload_image']],
  ['that was never taken', givesUp, 200, undefined, []],
])('handles a photo %s', async (_, takePicture, status, updates, errors) => {
  const { wrapper } = field(takePicture, status)
  await wrapper
    .findAll('button')
    .find(button => button.text() === 'take_photo')!
    .trigger('click')
  await flushPromises()
  expect(wrapper.emitted('update:modelValue')).toEqual(updates)
  expect(toasts.map(toast => toast.text)).toEqual(errors)
})

it('refuses too large pictures before the upload', async () => {
  const { wrapper, server } = field(givesUp, 200)
  const input = wrapper.find<HTMLInputElement>('input[type=file]')
  Object.defineProperty(input.element, 'files', { value: [tooLarge] })
  await input.trigger('change')
  expect(toasts.map(toast => toast.text)).toEqual(['too_large_file10.00MB'])
  expect(server).not.toHaveBeenCalled()
})
