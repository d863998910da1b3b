import { beforeEach, expect, it, vi } from 'vitest'
import { ServerError } from '@/core/server/server'
import { endOnce } from './endOnce'

/** What the server has done, and which of its answers get lost or are refusals. */
const server = {
  endTime: null as number | null,
  productMovementsCompleted: false as boolean | null,
  steps: [] as string[],
  faults: [] as ('lost' | 'refused')[],
}

vi.mock('../ProductionService', () => {
  const step = (name: string, done: () => void) => () => {
    const fault = server.faults.shift()
    if (fault !== 'refused') {
      server.steps.push(name)
      done()
    }
    return fault ? Promise.reject(new ServerError(fault === 'lost' ? -1 : 400)) : Promise.resolve()
  }
  return {
    getInstanceById: () => Promise.resolve({ ...server }),
    nextStage: step('end', () => (server.endTime = 5)),
    saveManufacture: step('book', () => (server.productMovementsCompleted = true)),
  }
})
beforeEach(() => void Object.assign(server, { endTime: null, productMovementsCompleted: false, steps: [], faults: [] }))

const running = { id: 1, endTime: null, currentStage: { id: 2 } } as never
const ended = { id: 1, endTime: 5, currentStage: null } as never

it.each<[what: string, production: never, faults: typeof server.faults, tries: number, steps: string[]]>([
  ['a running production', running, [], 1, ['end', 'book']],
  ['one that has ended', ended, [], 1, ['book']],
  ['one that may not end yet', running, ['refused'], 2, ['end', 'book']],
  ['one of which nobody heard that it has ended', running, ['lost'], 2, ['end', 'book']],
  ['one whose materials were gone', ended, ['refused'], 2, ['book']],
  ['one of which nobody heard that all is booked', ended, ['lost'], 2, ['book']],
])('takes %s to its end, each step once', async (_, production, faults, tries, steps) => {
  Object.assign(server, { faults, endTime: production === ended ? 5 : null })
  const ending = endOnce(production)
  const save = async () => {
    await ending.end()
    await ending.book({ picking: [], deposit: [] })
  }
  for (let failed = 1; failed < tries; failed++) await expect(save()).rejects.toThrow(ServerError)
  await save()
  expect(server.steps).toEqual(steps)
  expect(await ending.isDone()).toBe(true)
})
