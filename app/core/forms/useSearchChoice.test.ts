import type { PageResult } from '../records'
import { mount } from '@vue/test-utils'
import { QSelect, Quasar } from 'quasar'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { useSearchChoice } from './useSearchChoice'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

const answer = (rows: string[]) => ({ results: rows }) as PageResult<string>
function open(choice: object) {
  const select = mount(QSelect, {
    props: { ...choice, 'modelValue': null, 'onUpdate:modelValue': (modelValue: unknown) => select.setProps({ modelValue }) } as never,
    global: { plugins: [Quasar] },
    attachTo: document.body,
  })
  return { select, input: select.get('input') }
}

it('asks once the user pauses, and shows the answer to the last search only', async () => {
  const answers = new Map<string, (rows: string[]) => void>()
  const ask = vi.fn(
    (search: string) =>
      new Promise<PageResult<string>>((resolve, reject) => {
        answers.set(search, rows => (rows.length ? resolve(answer(rows)) : reject(new ServerError(500))))
      }),
  )
  const choice = useSearchChoice(ask)
  const { input } = open(choice)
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

it('takes with Enter what was found for the text as it is then', async () => {
  const choice = useSearchChoice(search => Promise.resolve(answer(['pump 7', 'pulley', 'lathe'].filter(name => name.startsWith(search)))))
  const { select, input } = open(choice)
  await input.trigger('focusin')
  await input.setValue('pu')
  await vi.advanceTimersByTimeAsync(310)
  expect(choice.options).toEqual(['pump 7', 'pulley'])

  await input.setValue('pul')
  await input.trigger('keydown', { key: 'Enter', keyCode: 13 })
  expect(select.props('modelValue')).toBeNull()
  await vi.advanceTimersByTimeAsync(310)
  expect(select.props('modelValue')).toBe('pulley')

  await input.setValue('pump')
  await input.trigger('keydown', { key: 'Enter', keyCode: 13 })
  await input.setValue('la')
  await vi.advanceTimersByTimeAsync(310)
  expect(choice.options).toEqual(['lathe'])
  expect(select.props('modelValue')).toBe('pulley')
})
