import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import { type Component, h, nextTick, reactive } from 'vue'
import { useForm } from '@/core/forms/validity'
import JsonText from './JsonText.vue'
import NumberField from './NumberField.vue'
import NumberInputView from './NumberInputView.vue'
import TimeDurationInput from './TimeDurationInput.vue'

/** An input as a form holds it; `seen` are the values that the form had whenever it was told of a change. */
async function placed(input: Component, value: unknown, props: object = {}) {
  const form = reactive<{ value: unknown; isValid?: boolean; seen: unknown[] }>({ value, seen: [] })
  const page = mount(
    {
      setup() {
        const { isValid } = useForm()
        return () => {
          form.isValid = isValid.value
          return h(input, {
            ...props,
            'modelValue': form.value,
            'onUpdate:modelValue': (now: unknown) => (form.value = now),
            'onChange': () => form.seen.push(form.value),
          })
        }
      },
    },
    { global: { plugins: [Quasar] } },
  )
  await nextTick()
  return { form, page }
}

test.each<[string, value: number | null, min: number, start: number]>([
  ['keeps a value', 3, 1, 3],
  ['starts an empty one at the minimum', null, 2, 2],
  ['lifts 0 to the minimum', 0, 1, 1],
  ['keeps 0', 0, 0, 0],
])('a counted number %s and tells each change once', async (_, value, min, start) => {
  const { form, page } = await placed(NumberInputView, value, { min })
  expect(form.seen).toEqual([start])
  await page.get('[aria-label="+ 1"]').trigger('click')
  expect(form.seen).toEqual([start, start + 1])
  form.value = 7
  await nextTick()
  expect(form.seen).toEqual([start, start + 1, 7])
})

test.each([
  ['iPhone', {}, 'numeric'],
  ['iPhone', { allowFloat: true, min: 0 }, 'decimal'],
  ['iPhone', { allowFloat: true }, 'text'],
  ['Android', { allowFloat: true }, 'decimal'],
])('on an %s, a number with %o has a keypad with all its signs: %s', async (userAgent, props, inputmode) => {
  vi.stubGlobal('navigator', { userAgent })
  const { page } = await placed(NumberField, -12.5, props)
  vi.unstubAllGlobals()
  expect(page.get('input').attributes('inputmode')).toBe(inputmode)
})

test.each<[string, value: number | null, props: object, held: number | null, shown: string[]]>([
  ['drops the seconds', 90_061_000, {}, 90_060_000, ['1', '1', '1']],
  ['makes nothing 0', null, {}, 0, ['0', '0', '0']],
  ['makes nothing 0 unless told otherwise', null, { allowEmpty: true }, 0, ['0', '0', '0']],
  ['can be left unset', null, { allowEmpty: true, isNullValue: true }, null, []],
])('a duration %s', async (_, value, props, held, shown) => {
  const { form, page } = await placed(TimeDurationInput, value, props)
  expect(form.value).toBe(held)
  expect(page.findAll('input[type=text]').map(field => (field.element as HTMLInputElement).value)).toEqual(shown)
})

test("24 hours count, but can't be sent", async () => {
  const { form, page } = await placed(TimeDurationInput, 0)
  const hours = page.findAll('input')[1]!
  await hours.setValue('24')
  expect(form).toMatchObject({ value: 86_400_000, isValid: false })
  expect(hours.element.value).toBe('24')
  await hours.setValue('23')
  expect(form).toMatchObject({ value: 82_800_000, isValid: true })
})

test('a text that is no JSON stays, and its value goes', async () => {
  const { form, page } = await placed(JsonText, { line: 3 })
  const field = page.get('textarea')
  expect(field.element.value).toBe('{"line":3}')
  await field.setValue('{"line": 4')
  expect(form).toMatchObject({ value: undefined, isValid: false })
  expect(field.element.value).toBe('{"line": 4')
  await field.setValue('{"line": 4}')
  expect(form).toMatchObject({ value: { line: 4 }, isValid: true })
  expect(field.element.value).toBe('{"line": 4}')
})
