import type { Trigger, TriggerCode, TriggerType } from '../../app/modules/rct/records.ts'
import type { PropertyType, Value } from '../../app/modules/tel/records.ts'
import type { ConditionRecord, Sent } from '../records.ts'

const codes: Record<TriggerCode, PropertyType> = {
  DETECTED: 'BOOLEAN', NO_LONGER_DETECTED: 'BOOLEAN',
  RISES_ABOVE: 'NUMERIC', DROPS_BELOW: 'NUMERIC', BECOMES_EQUAL: 'NUMERIC',
  BECOMES_IN: 'STRING', NO_LONGER_IN: 'STRING',
}
export const triggerTypes: Sent<TriggerType>[] = Object.entries(codes).map(([code, propertyType], index) => ({ id: index + 1, code: code as TriggerCode, propertyType }))

/** Whether a value is as the condition wants it; it comes about when the value before was not. */
const tests: Record<TriggerCode, (value: Value, wanted: ConditionRecord['values']) => boolean> = {
  DETECTED: value => value === true,
  NO_LONGER_DETECTED: value => value === false,
  RISES_ABOVE: (value, [limit]) => Number(value) > Number(limit),
  DROPS_BELOW: (value, [limit]) => Number(value) < Number(limit),
  BECOMES_EQUAL: (value, [wanted]) => Number(value) === Number(wanted),
  BECOMES_IN: (value, wanted) => wanted.includes(String(value)),
  NO_LONGER_IN: (value, wanted) => !wanted.includes(String(value)),
}

/** Watches the values of a rule's properties, the oldest first. */
export function watchTrigger({ conditions, occurrences, timeFrame }: Omit<Trigger, 'conditions'> & { conditions: ConditionRecord[] }) {
  const latest = new Map<number, Value>()
  const isMet = () => conditions.every(({ propertyId, type, values }) => {
    const value = latest.get(propertyId)
    return value !== undefined && type.code !== undefined && tests[type.code](value, values)
  })
  let wasMet = false
  let times: number[] = []

  return {
    latest,
    /** How things stood when somebody began to watch: that alone sets nothing off. */
    setInitialValue(propertyId: number, value: Value) {
      latest.set(propertyId, value)
      wasMet = isMet()
    },
    /** Takes a further value; true when the action is due. */
    addValue(propertyId: number, value: Value, time: number) {
      latest.set(propertyId, value)
      const comesAbout = !wasMet && isMet()
      wasMet = isMet()
      if (!comesAbout) return false
      times = [...times.filter(earlier => time - earlier <= timeFrame), time]
      if (times.length < occurrences) return false
      times = []
      return true
    },
  }
}
export type TriggerWatch = ReturnType<typeof watchTrigger>
