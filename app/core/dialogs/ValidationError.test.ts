import type { ErrorResponse } from '../records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it } from 'vitest'
import ValidationError from './ValidationError.vue'

const show = (modelValue?: ErrorResponse) => mount(ValidationError, { props: { modelValue }, global: { plugins: [Quasar] } })

it.each<[ErrorResponse | undefined, string[]]>([
  [undefined, []],
  [{ code: 3 }, []],
  [{ message: 'Locked' }, ['strong: Warning', 'span: Locked']],
  [{ violationReport: { generalMsg: ['No seat is left'] } }, ['strong: Warning', 'ul: No seat is left']],
  [
    { violationReport: { lotCode: ['Taken'], generalMsg: ['No seat is left'] } },
    ['strong: Warning', 'ul: No seat is left', 'b: lotCode', 'ul: Taken'],
  ],
  [
    { message: 'Refused', violationReport: { lotCode: ['Taken', 'Taken'] } },
    ['strong: Warning', 'span: Refused', 'b: lotCode', 'ul: TakenTaken'],
  ],
])('shows %j as %j', (refusal, parts) => {
  expect(
    show(refusal)
      .findAll('section > div > *')
      .map(part => `${part.element.localName}: ${part.text()}`),
  ).toEqual(parts)
})

it('leaves until the next refusal', async () => {
  const box = show({ message: 'Locked' })
  await box.get('button').trigger('click')
  expect(box.emitted('update:modelValue')).toEqual([[undefined]])
})
