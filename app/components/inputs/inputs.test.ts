import { mount } from '@vue/test-utils'
import { Quasar } from 'quasar'
import { expect, test, vi } from 'vitest'
import { type Component, h, nextTick, reactive } from 'vue'
import { useForm } from '@/core/forms/validity'
import { getAvailables, setCurrent } from '@/core/texts/translationsService'
import JsonText from './JsonText.vue'
import NumberField from './NumberField.vue'
import NumberInputView from './NumberInputView.vue'
import TimeDurationInput from './TimeDurationInput.vue'

/** Mounts an input in a form; `seen` contains the form's value at each `change` event. */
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

test.each<[value: number | null, min: number, next: number]>([
  [3, 1, 4],
  [null, 2, 2],
  [0, 0, 1],
])("a number input doesn't change its value by itself, and emits each change once: %s, at least %s", async (value, min, next) => {
  const { form, page } = await placed(NumberInputView, value, { min })
  expect(form).toMatchObject({ value, seen: [] })
  await page.get('[aria-label="+ 1"]').trigger('click')
  expect(form.seen).toEqual([next])
  form.value = 7
  await nextTick()
  expect(form.seen).toEqual([next, 7])
})

test('neither a button nor a switch to another window changes a text that is no number yet', async () => {
  const { form, page } = await placed(NumberInputView, null, { allowFloat: true })
  const input = page.get('input')
  await input.setValue('1,250')
  await page.get('[aria-label="+ 1"]').trigger('click')
  expect([input.element.value, form.value]).toEqual(['1,250', null])

  await input.setValue('12.')
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  await input.trigger('focusout')
  hasFocus.mockRestore()
  expect(input.element.value).toBe('12.')
  await input.trigger('focusout')
  expect(input.element.value).toBe('12')
})

test('typing continues a number without its thousands separators, and no text changes before the key has arrived', async () => {
  const { form, page } = await placed(NumberField, 1018.5, { allowFloat: true })
  document.body.append(page.element)
  const input = page.get('input')
  expect(input.element.value).toBe('1,018.5')
  input.element.focus()
  await nextTick()
  expect(input.element.value).toBe('1018.5')
  form.value = 2018.5
  await nextTick()
  await input.trigger('beforeinput')
  expect(input.element.value).toBe('2018.5')
  await input.setValue('2018.57')
  expect(form.value).toBe(2018.57)
  input.element.blur()
  await nextTick()
  expect(input.element.value).toBe('2,018.57')
  page.unmount()
})

test.each([
  // Without `plain`, these may be two numbers.
  ['it', '1.250', null, 1.25],
  ['en', '1,250', null, 1.25],
  ['it', '1,250', 1.25, 1.25],
  ['en', '1.250', 1.25, 1.25],
  ['it', '0.125', 0.125, 0.125],
  ['it', '1250.5', 1250.5, 1250.5],
  ['it', '1.234,5', 1234.5, 1234.5],
  ['en', '1,234.5', 1234.5, 1234.5],
  ['it', '1.234.567', 1_234_567, 1_234_567],
  ['it', '40.125.', null, null],
])('in %s, the typed decimal %s is %s, in a plain field %s', async (language, text, value, plainValue) => {
  setCurrent(getAvailables().find(({ id }) => id === language)!)
  for (const [plain, expected] of [
    [false, value],
    [true, plainValue],
  ]) {
    const { form, page } = await placed(NumberField, null, { allowFloat: true, allowEmpty: true, plain })
    const input = page.get('input')
    for (const key of text) await input.setValue(input.element.value + key)
    expect([input.element.value, form.value, form.isValid]).toEqual([text, expected, expected !== null])
  }
  setCurrent(getAvailables().find(({ id }) => id === 'en')!)
})

test.each([
  [{}, '12 pieces', '12', 12],
  [{ allowFloat: true }, '1,234.5', '1,234.5', 1234.5],
])('no text changes while an input method composes it: %o', async (props, composed, text, value) => {
  const { form, page } = await placed(NumberField, 7, props)
  document.body.append(page.element)
  const input = page.get('input')
  input.element.focus()
  await input.trigger('compositionstart')
  expect(input.element.value).toBe('7')
  await input.setValue(composed)
  expect(input.element.value).toBe(composed)
  await input.trigger('compositionend')
  expect([input.element.value, form.value]).toEqual([text, value])
  page.unmount()
})

test.each([
  ['iPhone', {}, 'numeric'],
  ['iPhone', { allowFloat: true, min: 0 }, 'decimal'],
  ['iPhone', { allowFloat: true }, 'text'],
  ['Android', { allowFloat: true }, 'decimal'],
])('on an %s, a number with %o has the keypad: %s', async (userAgent, props, inputmode) => {
  vi.stubGlobal('navigator', { userAgent })
  const { page } = await placed(NumberField, -12.5, props)
  vi.unstubAllGlobals()
  expect(page.get('input').attributes('inputmode')).toBe(inputmode)
})

test.each<[value: number | null, props: object, shown: string[]]>([
  [90_061_000, {}, ['1', '1', '1']],
  [null, {}, ['0', '0', '0']],
  [null, { allowEmpty: true }, []],
])("a duration input doesn't change its value by itself: %s with %o", async (value, props, shown) => {
  const { form, page } = await placed(TimeDurationInput, value, props)
  expect(form.value).toBe(value)
  expect(page.findAll('input[type=text]').map(field => (field.element as HTMLInputElement).value)).toEqual(shown)
})

test('seconds go with the first change of a duration', async () => {
  const { form, page } = await placed(TimeDurationInput, 90_061_000)
  await page.findAll('input')[0]!.setValue('2')
  expect(form.value).toBe(176_460_000)
})

test("24 hours and 1.5 hours count, but can't be sent", async () => {
  const { form, page } = await placed(TimeDurationInput, 0)
  const hours = page.findAll('input')[1]!
  await hours.setValue('24')
  expect(form).toMatchObject({ value: 86_400_000, isValid: false })
  expect(hours.element.value).toBe('24')
  for (const text of ['1.5', '.', '.5', '1..', '1.000']) {
    await hours.setValue(text)
    expect([form.isValid, hours.element.value]).toEqual([false, text])
  }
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
