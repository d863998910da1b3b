/** A range on an axis. */
export type Span = readonly [from: number, until: number]

/** Number of steps in the whole range; the arrow keys move by one step. */
export const steps = 200

export type Ends = 'from' | 'until' | 'both'

/** Moves a range, or one of its ends, within the limits. */
export function shifted([from, until]: Span, ends: Ends, by: number): Span {
  const within = (least: number, most: number) => Math.min(Math.max(by, least), most)
  if (ends === 'both') {
    const way = within(-from, steps - until)
    return [from + way, until + way]
  }
  // Where the range is shorter than a step, an end stays.
  const room = Math.max(until - from - 1, 0)
  return ends === 'from' ? [from + within(-from, room), until] : [from, until + within(-room, steps - until)]
}
