/** A browser's name and major version, as in "Firefox 80". */
export function getBrowserVersion(userAgent = navigator.userAgent): string {
  const [, name = '', major = ''] = /(opera|chrome|safari|firefox|msie|trident(?=\/))\/?\s*(\d+)/i.exec(userAgent) ?? []
  if (/trident/i.test(name)) return `IE ${/\brv[ :]+(\d+)/.exec(userAgent)?.[1] ?? ''}`

  const builtOnChrome = name === 'Chrome' && /\b(OPR|Edge)\/(\d+)/.exec(userAgent)
  if (builtOnChrome) return `${builtOnChrome[1] === 'OPR' ? 'Opera' : 'Edge'} ${builtOnChrome[2]}`

  const parts = name ? [name, major] : [navigator.appName, navigator.appVersion, '-?']
  const version = /version\/(\d+)/i.exec(userAgent)
  if (version) parts[1] = version[1]!
  return parts.join(' ')
}

/** Operating system of a phone; undefined on a desktop. */
export function getMobileOperatingSystem(userAgent = navigator.userAgent || navigator.vendor) {
  // Windows Phone also names Android, and in some versions the iPhone.
  if (/windows phone/i.test(userAgent)) return 'WINDOWS PHONE'
  if (/android/i.test(userAgent)) return 'ANDROID'
  if (/iPad|iPhone|iPod/.test(userAgent) && !('MSStream' in globalThis)) return 'IOS'
}
