/** Interval for reloading an item's values, in milliseconds. */
export const telConfig = { telRefreshTimer: 15_000 }
/** Maximum number of values that the server lists. */
export const telValuesLimit = { limit: 15_000 }
/** Refresh intervals to choose from, in milliseconds; the first one is the default. */
export const refreshSpeedList = [5000, 10_000, 20_000, 30_000] as const

/** Colours offered for thresholds, also used for the slices of a chart. */
export const telColors = ['#00afe3', '#00546a', '#0097A7', '#607D8B', '#2196F3', '#673AB7', '#9C27B0', '#EC407A', '#795548'] as const
