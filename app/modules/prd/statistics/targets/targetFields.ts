/** The current targets with their text keys. */
export const targetFields = [
  ['daily', 'target_daily'],
  ['weekly', 'target_weekly'],
  ['monthly', 'target_monthly'],
] as const
