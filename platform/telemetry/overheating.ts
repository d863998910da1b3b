import type { Records } from '../records.ts'
import { minute } from '../core/times.ts'

/** Simulates a fault for the demonstration: soon after the start the spindle of a lathe overheats, until the request that a rule opens for it is closed. */
export function simulateOverheating({ items, requests, sensorProperties }: Records, now: () => number) {
  const { id } = items.first(({ name }) => name === 'Lathe TR-60')!
  const spindle = sensorProperties.first(({ itemId, name }) => itemId === id && name === 'Spindle temperature')!
  const surge = { level: 88, from: now() + minute, until: Infinity }
  Object.assign(spindle, { simulation: { ...spindle.simulation, surge, isSteady: true } })

  return function cool() {
    const isMended = requests.first(
      request =>
        request.itemId === id && request.automaticOpening && request.openingTime > surge.from && request.currentStatus === 'CLOSED',
    )
    if (isMended && surge.until === Infinity) surge.until = now()
  }
}
