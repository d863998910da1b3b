import { vrkColors } from '@/core/constants'

const day = 86_400_000

/** The colour of an expiry date by the number of days left; none if it has passed. */
export function expiryColour(expiration: number | null | undefined, now = Date.now()): string | undefined {
  if (!expiration) return undefined
  const days = (expiration - now) / day
  if (days > 30) return vrkColors.success
  if (days > 15) return '#f39c12'
  return days >= 0 ? vrkColors.warning : undefined
}
