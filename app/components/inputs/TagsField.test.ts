import type { PageResult } from '@/core/records'
import type { AnyTag } from './offeredTags'
import { flushPromises, mount } from '@vue/test-utils'
import { QSelect, Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { h, shallowRef } from 'vue'
import CheckedForm from '@/core/forms/CheckedForm.vue'
import SubmitButton from '@/core/forms/SubmitButton.vue'
import TagsField from './TagsField.vue'

const office = { id: 7, description: 'Office' }

it.each<[string, found: AnyTag[], sent: AnyTag[]]>([
  ['that there is', [office], [office]],
  ['that is none yet', [], [{ id: null, description: 'office' }]],
])('a form is saved after the check of a typed tag: %s', async (_, results, sent) => {
  const tags = shallowRef<AnyTag[]>([])
  const answer = Promise.withResolvers<PageResult<AnyTag>>()
  const send = vi.fn()
  const page = mount(
    () =>
      h(CheckedForm, { onSubmit: () => send(tags.value) }, () => [
        h(TagsField, {
          'mayAdd': true,
          'find': () => answer.promise,
          'modelValue': tags.value,
          'onUpdate:modelValue': (now: AnyTag[]) => (tags.value = now),
        }),
        h(SubmitButton),
      ]),
    { global: { plugins: [Quasar] }, attachTo: document.body },
  )

  await page.get('input').setValue('office')
  page.getComponent(QSelect).vm.$emit('blur', new Event('focusout'))
  await page.get('form').trigger('submit')
  await expect.poll(() => page.getComponent(SubmitButton).find('.q-btn__progress, .q-spinner').exists()).toBe(true)
  expect(send).not.toHaveBeenCalled()

  answer.resolve({ results } as PageResult<AnyTag>)
  await expect.poll(() => send.mock.calls).toEqual([[sent]])
  await flushPromises()
  expect(page.getComponent(SubmitButton).find('.q-spinner').exists()).toBe(false)
  page.unmount()
})
