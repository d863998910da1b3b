import { parseUrl } from './browsers'
import { ignored } from './log'

/** Settings with their defaults; at start-up, the installation's `settings.json` overrides them. */
export const appConfig = {
  appName: 'vorkanta',
  appVersion: '1.9.2',
  apiAuthPath: 'q6e-auth-web',
  apiPath: 'vorkanta-core',
  chcpPath: 'vorkanta-app/chcp.json',
  version: 'v1',
  browserClientID: '1',
  androidClientID: '2',
  iosClientID: '3',
  maxImageSize: 10_485_760,
  maxFileSize: 10_485_760,
  refreshTokenTimer: 259_200_000,
  storagePrefix: 'vorkanta-',
  supportedImgFormat: [
    '.apng',
    '.bmp',
    '.gif',
    '.ico',
    '.cur',
    '.jpg',
    '.jpeg',
    '.jfif',
    '.pjpeg',
    '.pjp',
    '.png',
    '.svg',
    '.tif',
    '.tiff',
    '.webp',
  ],
  arWallScriptSrc: '',
  arWallAppKey: '',
  arWallLoginUrl: '',
  stunServer: '',
  turnServer: { host: '', username: 'vorkanta', password: '' },
  signalingPath: '',
  serverPath: '',
  pdfViewerUrl: '',
  mqttPath: '',
  playStoreUrl: '',
  appStoreUrl: '',
  webSiteUrl: '',
  privacyUrl: '',
  ARenabled: false,
  isDev: false,
  debug: true,
  isDemo: true,
}
export type AppConfig = typeof appConfig

/** Server URLs that `settings.json` must contain. */
const required = ['serverPath', 'signalingPath', 'mqttPath', 'pdfViewerUrl'] as const

/** `settings.json` is missing or invalid; `faults` lists the errors. */
export class SettingsError extends Error {
  readonly faults: string[]
  constructor(faults: string[]) {
    super(`settings.json: ${faults.join('; ')}`)
    this.faults = faults
  }
}

/** Names of the invalid settings, without their values, which may be secret. */
function faultsOf(settings: Record<string, unknown>): string[] {
  const wrongKind = Object.entries(appConfig)
    .filter(([name, preset]) => {
      const given = settings[name]
      return given !== undefined && (typeof given !== typeof preset || given === null || Array.isArray(given) !== Array.isArray(preset))
    })
    .map(([name]) => name)
  const noAddress = required.filter(name => typeof settings[name] !== 'string' || !parseUrl(settings[name]))
  return [...new Set([...wrongKind, ...noAddress])]
}

export async function readSettings() {
  const response = await fetch('./settings.json').catch(ignored)
  if (!response?.ok) throw new SettingsError([`HTTP ${response?.status ?? '-'}`])
  const settings = (await response.json().catch(ignored)) as unknown
  if (typeof settings !== 'object' || settings === null) throw new SettingsError(['JSON'])
  const faults = faultsOf(settings as Record<string, unknown>)
  if (faults.length) throw new SettingsError(faults)
  const turnServer = { ...appConfig.turnServer, ...(settings as Partial<AppConfig>).turnServer }
  Object.assign(appConfig, settings, { turnServer })
  // Remove trailing slashes, since the paths appended to these URLs start with one.
  for (const name of required) appConfig[name] = appConfig[name].replace(/\/+$/, '')
}
