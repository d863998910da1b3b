const second = 1000
const minute = 60 * second
const hour = 60 * minute

/** Round intervals for a time axis, such as 15 minutes. */
const steps = [
  ...[1, 2, 5, 10, 30].map(count => count * second),
  ...[1, 2, 5, 10, 30].map(count => count * minute),
  ...[1, 10, 100, 1000, 10_000].flatMap(tens => [1, 2, 5].map(count => count * tens * hour)),
]

/** Range and interval of a value axis for durations. */
export function durationAxis(values: number[]) {
  const lowest = Math.min(0, ...values)
  const highest = Math.max(0, ...values)
  const interval = steps.find(step => (highest - lowest) / step <= 6) ?? steps.at(-1)!
  return {
    interval,
    min: Math.floor(lowest / interval) * interval,
    // At least one interval, even if all values are 0.
    max: Math.max(Math.ceil(highest / interval), lowest < 0 ? 0 : 1) * interval,
  }
}
