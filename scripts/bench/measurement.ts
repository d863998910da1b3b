import type { Browser } from '@playwright/test'

/** What the program takes, and what a hand-written page takes that draws only what is on the screen, both in milliseconds. */
export interface Measurement {
  what: string
  ours: number
  bare: number
  /** `ours` may be so many times `bare`. */
  limit: number
}
export type Measure = (browser: Browser) => Promise<Measurement[]>

/** A single slow run says nothing. */
export const median = (times: number[]) => times.toSorted((first, second) => first - second)[Math.floor(times.length / 2)] ?? NaN
