import type { Records } from '../records.ts'
import { minute } from '../core/times.ts'

/** Something to do for whoever tries the program: the spindle of a lathe runs hot soon after the start, until somebody has seen to it. */
export function simulateOverheating({ items, requests, sensorProperties }: Records, now: () => number) {
  const { id } = items.first(({ name }) => name === 'Lathe TR-60')!
  const spindle = sensorProperties.first(({ itemId, name }) => itemId === id && name === 'Spindle temperature')!
  const surge = { level: 88, from: now() + minute, until: Infinity }
  Object.assign(spindle, { simulation: { ...spindle.simulation, surge, isSteady: true } })

  return function cool() {
    const isMended = requests.first(request => request.itemId === id && request.automaticOpening && request.openingTime > surge.from && request.currentStatus === 'CLOSED')
    if (isMended && surge.until === Infinity) surge.until = now()
  }
}
