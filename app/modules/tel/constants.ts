/** Between two looks at the values of an item, in milliseconds. */
export const telConfig = { telRefreshTimer: 15_000 }
/** The server lists no more values than these. */
export const telValuesLimit = { limit: 15_000 }
/** How often values can be asked for, in milliseconds; the first is the usual one. */
export const refreshSpeedList = [5000, 10_000, 20_000, 30_000] as const

/** Offered for thresholds, and taken in turn by the slices of a chart. */
export const telColors = ['#00afe3', '#00546a', '#0097A7', '#607D8B', '#2196F3', '#673AB7', '#9C27B0', '#EC407A', '#795548'] as const
