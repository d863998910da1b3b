/** Simulated values of a sensor for 3.5 days, with a gap of one hour and a single peak. */
const length = 200_000
const since = Date.UTC(2024, 0, 8)

export function makeValues() {
  let state = 1
  let value = 50
  const series = Array.from({ length }, (_, index) => {
    state = (state * 16807) % 2147483647
    value += state / 2147483647 - 0.5
    return {
      timestamp: since + index * 1500 + (index > length / 3 ? 3_600_000 : 0),
      value: Number((index === length / 2 ? value + 200 : value).toFixed(2)),
    }
  })
  return {
    property: { id: 1, name: 'Temperature', type: 'NUMERIC' },
    series,
    statsValues: { μ: 50 },
    thresholds: [
      { description: 'High', min: 60, max: 80, color: '#673AB7' },
      { description: 'Too high', min: 80, max: null, color: '#EC407A' },
    ],
  }
}
