import { mount } from '@vue/test-utils'
import { QSelect, Quasar } from 'quasar'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h, shallowRef } from 'vue'
import { ServerError } from '../server/server'
import { useSearchChoice } from './useSearchChoice'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('asks once the user pauses, and shows the answer to the last search only', async () => {
  const answers = new Map<string, (rows: string[]) => void>()
  const ask = vi.fn(
    (search: string) =>
      new Promise<string[]>((resolve, reject) => {
        answers.set(search, rows => (rows.length ? resolve(rows) : reject(new ServerError(500))))
      }),
  )
  const select = shallowRef<QSelect | null>(null)
  const { choice, search, optionFor } = useSearchChoice(select, ask, (_, [, second]) => second)
  const page = mount(() => h(QSelect, { ...choice, modelValue: null, ref: select } as never), {
    global: { plugins: [Quasar] },
    attachTo: document.body,
  })
  const input = page.get('input')
  const type = async (text: string, pause: number) => {
    await input.setValue(text)
    search(text)
    await vi.advanceTimersByTimeAsync(pause)
  }

  await input.trigger('focusin')
  await type('pu', 299)
  await type('pum', 300)
  await type('pump', 300)
  await type('lost', 300)
  expect(ask.mock.calls).toEqual([['pum'], ['pump'], ['lost']])

  answers.get('lost')!([])
  answers.get('pump')!(['pump 7'])
  await vi.advanceTimersByTimeAsync(0)
  expect(choice.options).toEqual([])
  await type('pump 7 ', 300)
  answers.get('pump 7')!(['pump 7', 'pump 71'])
  await vi.advanceTimersByTimeAsync(0)
  expect(choice.options).toEqual(['pump 7', 'pump 71'])
  expect(optionFor('pump')).toBeUndefined()
  expect(optionFor('pump 7')).toBe('pump 71')
})
