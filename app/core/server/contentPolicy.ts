import type { AppConfig } from '../settings'
import { parseUrl } from '../browsers'

const originOf = (address: string) => [parseUrl(address)?.origin ?? []].flat()

/** Builds the Content Security Policy (CSP) from the installation's settings. */
export function contentPolicy(settings: AppConfig): string {
  const server = originOf(settings.serverPath)
  // The engine loads parts of itself from subdomains of its host.
  const arScripts = originOf(settings.arWallScriptSrc).flatMap(origin => [origin, origin.replace('://', '://*.')])
  const arEngine = settings.ARenabled ? [...arScripts, `'unsafe-eval'`] : []
  // Signalling uses HTTP and a WebSocket on the same host.
  const signalling = originOf(settings.signalingPath).flatMap(origin => [origin, origin.replace(/^http/, 'ws')])
  const allowed = {
    'default-src': [`'self'`, ...server],
    // The QR-code reader is WebAssembly.
    'script-src': [`'self'`, `'wasm-unsafe-eval'`, ...arEngine],
    // The spreadsheet library compresses large files in web workers, which it creates from blob URLs.
    'worker-src': [`'self'`, 'blob:'],
    'img-src': [`'self'`, ...server, 'data:', 'blob:'],
    'font-src': [`'self'`],
    'media-src': [`'self'`, ...server, 'blob:', 'data:'],
    'connect-src': [`'self'`, ...server, ...originOf(settings.arWallScriptSrc), 'data:', ...signalling, ...originOf(settings.mqttPath)],
    'style-src': [`'self'`, `'unsafe-inline'`],
    'object-src': [`'none'`],
    'base-uri': [`'self'`],
    'form-action': [`'self'`],
  }
  return Object.entries(allowed)
    .map(([kind, sources]) => [kind, ...new Set(sources)].join(' '))
    .join('; ')
}

export function applyContentPolicy(settings: AppConfig) {
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = contentPolicy(settings)
  document.head.append(policy)
}
