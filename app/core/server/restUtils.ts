import { deviceUtil } from '@/device/device'
import { getUser } from '../session/storedSession'
import { appConfig } from '../settings'
import { getCurrent } from '../texts/translationsService'

const resource = (service: string, path: string) => `${appConfig.serverPath}/${service}/${appConfig.version}/${path}`

export const getResourcePath = (path: string) => resource(appConfig.apiPath, path)
export const getAuthResourcePath = (path: string) => resource(appConfig.apiAuthPath, path)
export const getModuleResourcePath = (moduleName: string, path: string) => resource(`vorkanta-${moduleName}`, path)
export const getMqttPath = () => `${appConfig.mqttPath}/mqtt`
export const getDefaultChcpPath = () => `${appConfig.serverPath}/${appConfig.chcpPath}`

export function getClientIdByDevice() {
  if (deviceUtil.isAndroid) return appConfig.androidClientID
  return deviceUtil.isIos ? appConfig.iosClientID : appConfig.browserClientID
}

type Value = string | number | boolean | null | undefined
export type Values = Record<string, Value | readonly Value[]>

/**
 * Fills in path parameters, as in `groups/:id`, and adds all other values to the query string.
 * A null or undefined parameter drops its path segment, or throws with `needsAll`. Values can't escape their segment (path traversal).
 */
export function fillAddress(address: string, values: Values = {}, needsAll = false): string {
  const used = new Set<string>()
  const path = address.replace(/\/:(\w+)/g, (_, name: string) => {
    used.add(name)
    const value = values[name]
    if (!needsAll && (value === undefined || value === null)) return ''
    const text = String(value ?? '')
    if (['', '.', '..'].includes(text)) throw new RangeError(`No ${name} for ${address}`)
    return `/${encodeURIComponent(text)}`
  })
  const query = Object.entries(values)
    .filter(([name]) => !used.has(name))
    .flatMap(([name, value]) =>
      [value]
        .flat()
        .filter(each => each !== null && each !== undefined)
        .map(each => `${encodeURIComponent(name)}=${encodeURIComponent(String(each))}`),
    )
  return query.length ? `${path}${path.includes('?') ? '&' : '?'}${query.join('&')}` : path
}

/** URL with the access token in its query string, for images, files and pages that are loaded without request headers. */
export const authorisedLink = (address: string, values: Values = {}, token = getUser()?.accessToken, language = getCurrent().id) =>
  fillAddress(address, { 'Accept-Language': language, 'Authorization': token, 'ClientID': getClientIdByDevice(), ...values })
