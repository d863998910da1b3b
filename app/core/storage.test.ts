import { afterEach, expect, it, vi } from 'vitest'
import { clearStorage, readText, removeStored, writeText } from './storage'

afterEach(() => vi.restoreAllMocks())

it("keeps what a full browser doesn't take until the page is left", () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const entry = () => [readText(localStorage, 'logged-user'), readText(sessionStorage, 'logged-user')]
  writeText(localStorage, 'logged-user', 'former')
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  writeText(localStorage, 'logged-user', 'ann')
  expect(entry()).toEqual(['ann', null])
  removeStored(localStorage, 'logged-user')
  expect(entry()).toEqual([null, null])

  writeText(localStorage, 'logged-user', 'ann')
  full.mockRestore()
  writeText(localStorage, 'logged-user', 'ben')
  expect(localStorage.getItem('vorkanta-logged-user')).toBe('ben')
  clearStorage()
  expect(entry()).toEqual([null, null])
})
