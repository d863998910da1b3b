/** Simulated values of a sensor for one day, with a single peak. */
export const length = 100_000
const since = Date.UTC(2024, 0, 8)

export function makeSeries(seed: number) {
  let state = seed
  let value = 50
  return Array.from({ length }, (_, index) => {
    state = (state * 16807) % 2147483647
    value += state / 2147483647 - 0.5
    return { timestamp: since + index * 864, value: index === length / 2 ? value + 200 : value }
  })
}
export type Series = ReturnType<typeof makeSeries>
