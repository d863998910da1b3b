/** Pseudo-random numbers with a fixed seed, so that the demonstration data is the same at every start. `below(3)` returns 0, 1 or 2. */
export function randomNumbers() {
  let state: number
  const restart = () => { state = 26 }
  restart()
  const below = (limit: number) => {
    state = state * 48_271 % 2_147_483_647
    return state % limit
  }
  const oneOf = <Value>(values: readonly Value[]) => values[below(values.length)]!
  const some = <Value>(values: readonly Value[], count: number) => {
    const left = [...values]
    return Array.from({ length: Math.min(count, left.length) }, () => left.splice(below(left.length), 1)[0]!)
  }
  return { below, oneOf, some, restart }
}
