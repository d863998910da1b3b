import { appConfig } from './settings'

/** For whoever looks into a running installation; silent unless its settings ask for it. */
export function debug(...message: unknown[]) {
  // eslint-disable-next-line no-console
  if (appConfig.debug) console.debug(...message)
}
