import type { ErrorResponse, PageResult } from '../records'
import { isUserReplaced, startAfresh } from '../session/shownUser'
import { getUser } from '../session/storedSession'
import { appConfig } from '../settings'
import { isRecord } from '../storage'
import { getCurrent } from '../texts/translationsService'
import { refuse } from './errorMapping'
import { fillAddress, getClientIdByDevice, type Values } from './restUtils'

/** A request that failed; status -1 when no answer came at all. */
export class ServerError extends Error {
  readonly status: number
  readonly body: ErrorResponse | undefined
  constructor(status: number, body?: ErrorResponse) {
    super(body?.message ?? `The server answered ${status}`)
    this.status = status
    this.body = body
  }
}

/** Ends a promise chain whose refusal the user has already been shown. */
export function reported(error: unknown): undefined {
  if (!(error instanceof ServerError)) throw error
}

export interface RequestOptions {
  as?: 'json' | 'bytes'
  /** The caller alone answers for a failure: nothing is shown, and the session stays. */
  quiet?: boolean
}

/** Long enough for a slow line, short enough that nobody waits for an answer that won't come. */
const patience = 60_000

function headersFor(address: string, token?: string) {
  const headers = new Headers({ 'Accept-Language': getCurrent().id, 'ClientID': getClientIdByDevice() })
  // The token is the platform's own: no other host gets it.
  if (token && address.startsWith(`${appConfig.serverPath}/`)) headers.set('Authorization', token)
  if (appConfig.isDev && address.startsWith('http://localhost:7000')) headers.set('X-Tenant', 'BAC-924')
  return headers
}

/** Turns every date of a body into epoch milliseconds, in the caller's own record. */
export function datesToNumbers(body: unknown) {
  if (!isRecord(body) && !Array.isArray(body)) return
  const record = body as Record<string, unknown>
  for (const [name, value] of Object.entries(record)) {
    if (name.startsWith('$')) continue
    if (value instanceof Date) record[name] = value.getTime()
    else datesToNumbers(value)
  }
}

async function bodyOf(response: Response): Promise<ErrorResponse | undefined> {
  const body = await response.json().catch(() => undefined) as unknown
  return isRecord(body) ? body : undefined
}

function asSent(method: string, address: string, body: unknown, token?: string): RequestInit {
  const headers = headersFor(address, token)
  // A form brings its own type with the boundary of its parts, and may take long to send.
  if (body instanceof FormData) return { method, headers, body }
  if (body !== undefined) headers.set('Content-Type', 'application/json')
  datesToNumbers(body)
  return { method, headers, body: JSON.stringify(body), signal: AbortSignal.timeout(patience) }
}

async function answerOf(response: Response, { as = 'json' }: RequestOptions): Promise<unknown> {
  if (!response.ok) throw new ServerError(response.status, await bodyOf(response))
  if (as === 'bytes') return response.arrayBuffer()
  const text = await response.text()
  return text ? JSON.parse(text) as unknown : undefined
}

async function request(method: string, path: string, values?: Values, body?: unknown, options: RequestOptions = {}) {
  if (isUserReplaced()) return startAfresh()
  const token = getUser()?.accessToken
  const address = fillAddress(path, values)
  const sent = asSent(method, address, body, token)
  try {
    return await answerOf(await fetch(address, sent), options)
  }
  catch (error) {
    // Whatever kept a whole answer from arriving is the same to the user: the network, a proxy, half a body.
    const failure = error instanceof ServerError ? error : new ServerError(-1)
    if (!options.quiet) refuse(failure, token)
    throw failure
  }
}

export const get = <Answer>(path: string, values?: Values, options?: RequestOptions) =>
  request('GET', path, values, undefined, options) as Promise<Answer>
export const post = <Answer>(path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  request('POST', path, values, body, options) as Promise<Answer>
export const put = <Answer>(path: string, body: unknown, values?: Values, options?: RequestOptions) =>
  request('PUT', path, values, body, options) as Promise<Answer>
export const remove = (path: string, values?: Values) => request('DELETE', path, values)

/** Which part of a list is wanted; pages count from 1. Without any of it the server sends everything. */
export interface PageQuery {
  pag?: number
  lim?: number
  search?: string
}

/** Leaves out what wasn't given: nothing, 0, an empty text, false. */
export const given = (values: Values): Values => Object.fromEntries(Object.entries(values).filter(([, value]) => value))

export const getPage = <Row>(path: string, page: PageQuery = {}, filter: object = {}, values: Values = {}) =>
  get<PageResult<Row>>(path, { ...filter as Values, ...given({ ...page }), ...values })
