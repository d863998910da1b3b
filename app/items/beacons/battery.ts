/** Icons with the battery level in percent above which they are used. */
const symbols = [
  [90, 'full'],
  [40, 'three-quarters'],
  [15, 'half'],
  [5, 'quarter'],
] as const

export const batteryIcon = (level: number | null | undefined) =>
  `fa-battery-${symbols.find(([above]) => (level ?? 0) > above)?.[1] ?? 'empty'}`
