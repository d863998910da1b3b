import { parseUrl } from '@/core/browsers'

/** Allows connections only to the page's own host and the platform server. */
export function applyContentPolicy(serverPath = '') {
  const server = parseUrl(serverPath)?.origin ?? ''
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = [
    `default-src 'self'`,
    // The QR code reader is WebAssembly.
    `script-src 'self' 'wasm-unsafe-eval'`,
    `connect-src 'self' ${server}`,
    `img-src 'self' data:`,
    `font-src 'self' data:`,
    `style-src 'self' 'unsafe-inline'`,
    `object-src 'none'`,
    `base-uri 'self'`,
  ].join('; ')
  document.head.append(policy)
}
