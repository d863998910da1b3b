/** The standing targets, each with its text key. */
export const targetFields = [
  ['daily', 'target_daily'],
  ['weekly', 'target_weekly'],
  ['monthly', 'target_monthly'],
] as const
