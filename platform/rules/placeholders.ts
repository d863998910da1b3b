import { format } from 'date-fns'
import { TZDate } from '@date-fns/tz'
import type { Value } from '../../app/modules/tel/records.ts'
import type { AppletRecord } from '../records.ts'

export type Placeholders = Map<string, string>

/** The values that replace placeholders such as `{{objectName}}` in a rule's texts when its action runs. */
export function placeholdersOf(
  { name, objectName, trigger }: AppletRecord,
  latest: ReadonlyMap<number, Value>,
  time: number,
  zone: string,
): Placeholders {
  return new Map([
    ...trigger.conditions.flatMap(({ propertyId, propertyName, type, values }) => {
      const start = `${propertyName}_${type.propertyType}_`
      return [
        [`${start}name`, propertyName],
        [`${start}value`, String(latest.get(propertyId) ?? '-')],
        [`${start}threshold`, values.join(', ')],
      ] as [string, string][]
    }),
    ['timeStamp', format(new TZDate(time, zone), 'dd/MM/yyyy HH:mm:ss')],
    ['objectName', objectName],
    ['appletName', name],
  ])
}

/** Replaces the placeholders in a text; unknown ones stay as they were typed. */
export function fillText(text: string, placeholders: Placeholders, write = (value: string) => value) {
  return text.replace(/\{\{(.+?)\}\}/g, (typed, name: string) => {
    const value = placeholders.get(name)
    return value === undefined ? typed : write(value)
  })
}

/** Replaces the placeholders in every string of a JSON value. The value is parsed already, so nothing filled in can break the JSON. */
export function fillTexts(value: unknown, placeholders: Placeholders): unknown {
  if (typeof value === 'string') return fillText(value, placeholders)
  if (Array.isArray(value)) return value.map(entry => fillTexts(entry, placeholders))
  if (value === null || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([name, entry]) => [name, fillTexts(entry, placeholders)]))
}
