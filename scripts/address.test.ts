// @vitest-environment node
import { once } from 'node:events'
import { createServer } from 'node:net'
import { expect, it, vi } from 'vitest'
import { findPort, host } from './address.ts'

it('skips a port in use, unless it was given in `PORT`', async () => {
  // `findPort` treats an empty `PORT` as none, so a value from outside can't disturb the search.
  vi.stubEnv('PORT', '')
  const first = await findPort()
  const other = createServer().listen(first, host)
  await once(other, 'listening')
  expect(await findPort()).toBeGreaterThan(first)

  vi.stubEnv('PORT', String(first))
  // The real `exit` would end the test run. Throwing stops `findPort` at the same point and gives
  // the test something to catch.
  const exit = vi.spyOn(process, 'exit').mockImplementation(() => {
    throw new Error('ended')
  })
  const said = vi.spyOn(console, 'error').mockReturnValue()
  await expect(findPort()).rejects.toThrow('ended')
  expect(exit).toHaveBeenCalledWith(1)
  expect(said).toHaveBeenCalledWith(expect.stringContaining(`Port ${first} is taken`))
  other.close()
})
