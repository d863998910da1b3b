type Engine = typeof import('./echarts')

/** The drawing program, once it is here. */
export let engine: Engine | undefined

/** One that is lost on the way can be asked for again; each asking takes a browser a while, so it ends with the first that came. */
export const loadEngine = async (): Promise<Engine> => (engine ??= await import('./echarts'))
