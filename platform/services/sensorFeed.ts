/*
 * Adds three open endpoints that feed a value, end the running simulations at the current time, or
 * undo both. They work directly on the shared records, and the reset relies on a map of
 * simulations taken when the service is set up.
 */
import { refuseForm, requiredField } from '../core/refusal.ts'
import type { Service } from '../server.ts'

/**
 * For manual tests: without signing in, anybody can post sensor values, stop all sensors, and reset both.
 * Enabled with the option `feedable`.
 */
export const sensorFeed: Service = ({ at, records, now, feedable }) => {
  if (!feedable) return
  const { post } = at('vorkanta-telemetry')
  const { fedValues, sensorProperties } = records
  const simulations = new Map([...sensorProperties].map(property => [property, property.simulation]))

  post(
    'feed',
    ({ body }) => {
      const { id: propertyId } = sensorProperties.get(body.text('propertyId'))
      const value = body.raw('value') ?? refuseForm({ value: [requiredField] })
      return fedValues.add({ propertyId, value, timestamp: body.number('timestamp') ?? now(), reliable: body.flag('reliable') ?? true })
    },
    { open: true },
  )
  post(
    'feed/stop',
    () => {
      // Replaces the object instead of setting `until` on it, because `simulations` holds the same
      // object and a reset would otherwise bring back a stopped simulation.
      for (const property of sensorProperties) if (property.simulation) property.simulation = { ...property.simulation, until: now() }
    },
    { open: true },
  )
  post(
    'feed/reset',
    () => {
      ;[...fedValues].forEach(fedValues.remove)
      for (const [property, simulation] of simulations) property.simulation = simulation
    },
    { open: true },
  )
}
