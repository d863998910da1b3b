/*
 * Mounts the value input inside a form and checks what typing or choosing does to the property, to
 * the validity of the form and to the shown texts. `placed` returns the reactive property that the
 * input writes to, so the tests read stored values straight from it. A table covers single values;
 * separate tests cover choices and limits.
 */
import type { InstanceProperty } from '../../records'
import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, it } from 'vitest'
import { h, reactive } from 'vue'
import { useForm } from '@/core/forms/validity'
import PropertyInput from './PropertyInput.vue'

/**
 * The ids start at 1, so Oak is 1 and Pine is 2.
 */
const choices = ['Oak', 'Pine'].map((value, id) => ({ id: id + 1, value })) as InstanceProperty['enumValues']

/** Mounts the input inside a form. */
function placed(changes: Partial<InstanceProperty>, props: { enableRequired?: boolean; hideLimits?: boolean } = {}) {
  const property = reactive({
    name: 'Wood',
    valueType: 'STRING',
    required: false,
    values: [{ value: null }],
    enumValues: choices,
    ...changes,
  }) as InstanceProperty
  // `useForm` has to run in the setup of a component around the input, so that component passes
  // its validity out through this object. The function here is replaced during mounting.
  const form = { isValid: () => true }
  const page = mount(
    {
      setup() {
        const { isValid } = useForm()
        form.isValid = () => isValid.value
        return () => h(PropertyInput, { property, ...props })
      },
    },
    { global: { plugins: [Quasar] } },
  )
  // With limits shown, index 0 is the value, 1 the lower limit and 2 the upper one.
  const type = (text: string, index = 0) => page.findAll('input')[index]!.setValue(text)
  return { page, property, type, isValid: () => form.isValid() }
}

// An undefined `typed` leaves the input untouched, while an empty string is really entered.
// Invalid numbers such as -1 are still stored, but a text that is no number is stored as null and
// makes the form invalid even where no value is required.
it.each<[string, changes: Partial<InstanceProperty>, typed: string | undefined, ended: boolean, isValid: boolean, held: unknown]>([
  ['may stay empty until the end', { required: true }, undefined, false, true, null],
  ['has to be there after the end', { required: true }, undefined, true, false, null],
  ['may be an empty text', { required: true }, '', true, true, ''],
  ["may be missing when it isn't required", { valueType: 'NUMERIC' }, undefined, true, true, null],
  ['takes a number with decimals', { valueType: 'NUMERIC' }, '12.5', false, true, 12.5],
  ['is invalid with too many decimals', { valueType: 'NUMERIC' }, '1.1234567', false, false, 1.1234567],
  ['is never negative', { valueType: 'NUMERIC' }, '-1', false, false, -1],
  ['is missing while it is no number', { valueType: 'NUMERIC' }, 'a few', false, false, null],
  ['may come as a text', { valueType: 'NUMERIC', required: true, values: [{ value: '7.5' }] }, undefined, true, true, '7.5'],
])('a value %s', async (_, changes, typed, enableRequired, valid, held) => {
  const { page, property, type, isValid } = placed(changes, { enableRequired })
  if (typed !== undefined) await type(typed)
  expect(isValid()).toBe(valid)
  expect(property.values).toEqual([{ value: held }])
  // The star and the hint exclude each other: a required property shows the hint until
  // `enableRequired` is set, then the star.
  expect(page.get('legend').text()).toBe(property.required && enableRequired ? 'Wood *' : 'Wood')
  expect(page.text().includes('prop_required_before_finish')).toBe(property.required && !enableRequired)
})

it('stores the id of the latest choice, also in arrays', () => {
  const { page, property } = placed({ valueType: 'ENUM', values: [{ value: 'Oak' }, { value: null }], enumValueTemplateId: choices[0]!.id })
  const [first, second] = page.findAllComponents({ name: 'QSelect' })
  // Emits from the select directly, which avoids opening its menu.
  second!.vm.$emit('update:modelValue', choices[1])
  // The property has a single id for all its values, so choosing Pine in the second row sets it to
  // 2 although the first row still holds Oak.
  expect(property).toMatchObject({ values: [{ value: 'Oak' }, { value: 'Pine' }], enumValueTemplateId: 2 })
  expect(page.find('[aria-label="remove: Wood 1"]').exists()).toBe(true)
  // Clearing one row resets the id too, even though Pine remains in the other.
  first!.vm.$emit('update:modelValue', null)
  expect(property).toMatchObject({ values: [{ value: null }, { value: 'Pine' }], enumValueTemplateId: null })
})

it('requires the lower limit to be below the upper one', async () => {
  const measured = { valueType: 'NUMERIC', processCapabilityCalculationEnabled: true } as const
  expect(placed(measured, { hideLimits: true }).isValid()).toBe(true)

  const { page, type, isValid } = placed(measured)
  await type('5', 1)
  // One limit without the other is invalid, but there is no order to complain about yet.
  expect([isValid(), page.text().includes('invalid_limits')]).toEqual([false, false])
  await type('3', 2)
  expect([isValid(), page.text().includes('invalid_limits')]).toEqual([false, true])
  // Equal limits are accepted: 5 and 5 pass, 5 and 3 don't.
  await type('5', 2)
  expect([isValid(), page.text().includes('invalid_limits')]).toEqual([true, false])
})
