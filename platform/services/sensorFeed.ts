import { refuseForm, requiredField } from '../core/refusal.ts'
import type { Service } from '../server.ts'

/**
 * For whoever tries how the program takes odd values: lets anybody feed them, stop all sensors and set everything back.
 * Only where the platform was started with it.
 */
export const sensorFeed: Service = ({ at, records, now, feedable }) => {
  if (!feedable) return
  const { post } = at('vorkanta-telemetry')
  const { fedValues, sensorProperties } = records
  const courses = new Map([...sensorProperties].map(property => [property, property.course]))

  post('feed', ({ body }) => {
    const { id: propertyId } = sensorProperties.get(body.text('propertyId'))
    const value = body.raw('value') ?? refuseForm({ value: [requiredField] })
    return fedValues.add({ propertyId, value, timestamp: body.number('timestamp') ?? now(), reliable: body.flag('reliable') ?? true })
  }, { open: true })
  post('feed/stop', () => {
    for (const property of sensorProperties) if (property.course) property.course = { ...property.course, until: now() }
  }, { open: true })
  post('feed/reset', () => {
    ;[...fedValues].forEach(fedValues.remove)
    for (const [property, course] of courses) property.course = course
  }, { open: true })
}
