/** A part is null while its text isn't a number. */
export type DurationParts = Record<'days' | 'hours' | 'minutes', number | null>

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** Splits a duration into days, hours and minutes. */
export const partsOf = (duration: number): DurationParts => ({
  days: Math.floor(duration / day),
  hours: Math.floor(duration / hour) % 24,
  minutes: Math.floor(duration / minute) % 60,
})

export const durationOf = ({ days, hours, minutes }: DurationParts) => (days ?? 0) * day + (hours ?? 0) * hour + (minutes ?? 0) * minute
