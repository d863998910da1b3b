import type { RequestKind } from '../kinds'
import type { RequestDraft } from '../records'
import type { ItemId } from '@/core/ids'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import RequestFormView from './RequestFormView.vue'

vi.mock('../maintEnumsService', () => ({ getRequestPriority: () => [] }))

it.each([
  ['Turret', 'Turret'],
  ['Oven', undefined],
])('Enter selects an item only if its name was typed: %s', async (typed, chosen) => {
  const request = reactive<RequestDraft>({})
  const form = mount(RequestFormView, {
    props: {
      request,
      kind: {
        module: 'production-order',
        itemLabel: 'item',
        categoryField: 'category',
        searchCategories: vi.fn<RequestKind['searchCategories']>(),
      } as Partial<RequestKind> as RequestKind,
      isNew: true,
      availableItems: ['Lathe', 'Spindle', 'Turret'].map((name, index) => ({ id: index as ItemId, name })),
    },
    global: { plugins: [Quasar], mocks: { $t: (key: string) => key } },
    attachTo: document.body,
  })
  const field = form.get('input[role=combobox]')
  await field.trigger('focusin')
  await field.setValue(typed)
  await field.trigger('keydown', { key: 'Enter', keyCode: 13 })
  await new Promise(resolve => setTimeout(resolve, 400))
  expect(request.item?.name).toBe(chosen)
  form.unmount()
})
