const second = 1000
const minute = 60 * second
const hour = 60 * minute

/** Distances that read well when a time is written in hours, minutes and seconds. */
const steps = [
  ...[1, 2, 5, 10, 30].map(count => count * second),
  ...[1, 2, 5, 10, 30].map(count => count * minute),
  ...[1, 10, 100, 1000, 10_000].flatMap(tens => [1, 2, 5].map(count => count * tens * hour)),
]

/** Where the lines of a value axis of durations stand. */
export function durationAxis(values: number[]) {
  const lowest = Math.min(0, ...values)
  const highest = Math.max(0, ...values)
  const interval = steps.find(step => (highest - lowest) / step <= 6) ?? steps.at(-1)!
  return {
    interval,
    min: Math.floor(lowest / interval) * interval,
    // Of nothing but zeros there is still an axis.
    max: Math.max(Math.ceil(highest / interval), lowest < 0 ? 0 : 1) * interval,
  }
}
