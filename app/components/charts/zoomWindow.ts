/** From one place of an axis to another. */
export type Span = readonly [from: number, until: number]

/** So many make the whole: one is a step of the arrow keys. */
export const steps = 200

export type Ends = 'from' | 'until' | 'both'

/** Moves a window, or one end of it, as far as there is room. */
export function shifted([from, until]: Span, ends: Ends, by: number): Span {
  const within = (least: number, most: number) => Math.min(Math.max(by, least), most)
  if (ends === 'both') {
    const way = within(-from, steps - until)
    return [from + way, until + way]
  }
  return ends === 'from' ? [from + within(-from, until - from - 1), until] : [from, until + within(from + 1 - until, steps - until)]
}
