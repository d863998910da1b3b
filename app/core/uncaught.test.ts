/*
 * Checks which message an uncaught error shows and whether it is logged.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from './server/server'
import { toasts } from './toasts/toasts'
import { reportUncaught } from './uncaught'

const log = vi.spyOn(console, 'error').mockReturnValue()
beforeEach(() => {
  // Toasts are shared by the whole module, so one left over would break the next case, which
  // expects exactly one.
  toasts.length = 0
  log.mockClear()
})

// A `ServerError` is handed on before the logging, hence its count of 0.
it.each([
  ['a refusal', new ServerError(409, { message: 'Taken' }), 'Taken', 0, undefined],
  ['code that cannot be loaded', new TypeError('error loading dynamically imported module: /x.js'), 'A part of the program', 1, true],
  ['a fault of the program', new TypeError('x is undefined'), 'An error has occurred', 1, undefined],
])('tells of %s', (_, error, text, logged, offersReload) => {
  reportUncaught(error)
  expect(toasts).toMatchObject([{ text: expect.stringContaining(text) as string, offersReload }])
  expect(log).toHaveBeenCalledTimes(logged)
})
