import { appConfig } from './settings'

/** Debug output, only with the `debug` setting. */
export function debug(...message: unknown[]) {
  // eslint-disable-next-line no-console
  if (appConfig.debug) console.debug(...message)
}

/** For `catch`: this failure matters to nobody, or what has failed is tried again. */
export function ignored(error: unknown): undefined {
  debug('Ignored:', error)
}
