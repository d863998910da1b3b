import type { PageResult } from '../records'
import { mount } from '@vue/test-utils'
import { QSelect, Quasar } from 'quasar'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { useSearchChoice } from './useSearchChoice'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('asks once the user pauses, and shows the answer to the last search only', async () => {
  const answers = new Map<string, (rows: string[]) => void>()
  const ask = vi.fn((search: string) => new Promise<PageResult<string>>((resolve, reject) => {
    answers.set(search, rows => rows.length ? resolve({ results: rows } as PageResult<string>) : reject(new ServerError(500)))
  }))
  const choice = useSearchChoice(ask)
  const select = mount(QSelect, { props: { ...choice, modelValue: null } as never, global: { plugins: [Quasar] }, attachTo: document.body })
  const input = select.get('input')
  const type = async (text: string, pause: number) => {
    await input.setValue(text)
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
  answers.get('pump 7')!(['pump 7'])
  await vi.advanceTimersByTimeAsync(0)
  expect(choice.options).toEqual(['pump 7'])
})
