import type { Trigger, TriggerCode, TriggerType } from '../../app/modules/rct/records.ts'
import type { PropertyType, Value } from '../../app/modules/tel/records.ts'
import type { ConditionRecord, Sent } from '../records.ts'

const codes: Record<TriggerCode, PropertyType> = {
  DETECTED: 'BOOLEAN',
  NO_LONGER_DETECTED: 'BOOLEAN',
  RISES_ABOVE: 'NUMERIC',
  DROPS_BELOW: 'NUMERIC',
  BECOMES_EQUAL: 'NUMERIC',
  BECOMES_IN: 'STRING',
  NO_LONGER_IN: 'STRING',
}
export const triggerTypes: Sent<TriggerType>[] = Object.entries(codes).map(([code, propertyType], index) => ({
  id: index + 1,
  code: code as TriggerCode,
  propertyType,
}))

/** Whether a value meets a condition. */
const tests: Record<TriggerCode, (value: Value, wanted: ConditionRecord['values']) => boolean> = {
  DETECTED: value => value === true,
  NO_LONGER_DETECTED: value => value === false,
  RISES_ABOVE: (value, [limit]) => Number(value) > Number(limit),
  DROPS_BELOW: (value, [limit]) => Number(value) < Number(limit),
  BECOMES_EQUAL: (value, [wanted]) => Number(value) === Number(wanted),
  BECOMES_IN: (value, wanted) => wanted.includes(String(value)),
  NO_LONGER_IN: (value, wanted) => !wanted.includes(String(value)),
}

/**
 * Evaluates the trigger of a rule, value by value, the oldest first. It fires when all conditions have become true, after at
 * least one was false. With several `occurrences`, that has to happen so many times within `timeFrame` milliseconds.
 */
export function watchTrigger({ conditions, occurrences, timeFrame }: Omit<Trigger, 'conditions'> & { conditions: ConditionRecord[] }) {
  const latest = new Map<number, Value>()
  const isMet = () =>
    conditions.every(({ propertyId, type, values }) => {
      const value = latest.get(propertyId)
      return value !== undefined && type.code !== undefined && tests[type.code](value, values)
    })
  let wasMet = false
  let times: number[] = []

  return {
    latest,
    /** Sets the value from before the rule was active, which triggers nothing. */
    setInitialValue(propertyId: number, value: Value) {
      latest.set(propertyId, value)
      wasMet = isMet()
    },
    /** Adds the next value; true when the action is due. */
    addValue(propertyId: number, value: Value, time: number) {
      latest.set(propertyId, value)
      const becomesMet = !wasMet && isMet()
      wasMet = isMet()
      if (!becomesMet) return false
      times = [...times.filter(earlier => time - earlier <= timeFrame), time]
      if (times.length < occurrences) return false
      times = []
      return true
    },
  }
}
export type TriggerWatch = ReturnType<typeof watchTrigger>
