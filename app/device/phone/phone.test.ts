/*
 * Checks which network reports lead to an event, by feeding sequences of them to listeners on a
 * mocked plugin. The mock starts on wifi, and each sequence continues from the state that the one
 * before has left, so their order matters.
 */
import type { ConnectionStatus } from '@capacitor/network'
import { expect, it, vi } from 'vitest'
import { listen } from './phone'

let report: (status: ConnectionStatus) => void
vi.mock('@capacitor/network', () => ({
  Network: {
    getStatus: () => Promise.resolve({ connected: true, connectionType: 'wifi' }),
    addListener: (_: string, listener: typeof report) => {
      const others = report
      // Chains the listeners, so that one report reaches both of them. At the first registration
      // there is no earlier one, hence the optional call.
      report = status => [others, listener].forEach(tell => tell?.(status))
    },
  },
}))

it('is offline without any connection, not in a network without Internet, and tells each change once', async () => {
  const told: string[] = []
  await listen('offline', () => told.push('offline'))
  await listen('online', () => told.push('online'))
  const after = (...statuses: ConnectionStatus[]) => {
    told.length = 0
    statuses.forEach(report)
    return [...told]
  }
  const plant = { connected: false, connectionType: 'wifi' } as const
  const none = { connected: false, connectionType: 'none' } as const
  expect(after(plant, { ...plant, connected: true }, plant)).toEqual([])
  expect(after(none, none)).toEqual(['offline'])
  // Follows the offline state above: wifi counts as online although connected is false, and the
  // repeated report adds nothing.
  expect(after(plant, plant)).toEqual(['online'])
})
