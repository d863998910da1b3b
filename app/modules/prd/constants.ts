/** The colours of charts and stage categories. */
export const prdColors = ['#00BCD4', '#0097A7', '#607D8B', '#2196F3', '#673AB7', '#9C27B0', '#EC407A', '#795548'] as const
