type Engine = typeof import('./echarts')

/** ECharts, once it is loaded. */
export let engine: Engine | undefined

/** Loads ECharts. After a failure, it can be called again. */
export const loadEngine = async (): Promise<Engine> => (engine ??= await import('./echarts'))
