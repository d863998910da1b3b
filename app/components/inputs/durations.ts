export interface DurationParts {
  days: number
  hours: number
  minutes: number
}

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** Splits a duration into days, hours and minutes. */
export const partsOf = (duration: number): DurationParts => ({
  days: Math.floor(duration / day),
  hours: Math.floor(duration / hour) % 24,
  minutes: Math.floor(duration / minute) % 60,
})

export const durationOf = ({ days, hours, minutes }: DurationParts) => days * day + hours * hour + minutes * minute
