import type { ErrorResponse, PageResult, WholeList } from '../records'
import { readServerClock } from '../dates/serverTime'
import { debug } from '../log'
import { isUserReplaced, startAfresh } from '../session/shownUser'
import { getUser } from '../session/storedSession'
import { appConfig } from '../settings'
import { isRecord } from '../storage'
import { getCurrent } from '../texts/translationsService'
import { reloadAfterLostResponse } from './lostResponses'
import { refuse } from './errorMapping'
import { fetchWithTimeout } from './fetchWithTimeout'
import { fillAddress, getClientIdByDevice, type Values } from './restUtils'
import { type Upload, uploadFetch } from './uploadFetch'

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

/** Whether a change may have been done all the same: nothing came back, or a proxy gave up in place of the platform. */
export const isInDoubt = (error: unknown) => error instanceof ServerError && !error.body && (error.status === -1 || error.status >= 500)

/** Whether the platform itself says that the record asked for is deleted, or no longer this user's: a proxy knows nothing of records. */
export const isGoneFor = (error: unknown) => error instanceof ServerError && Boolean(error.body) && [403, 404].includes(error.status)

/** Ends a promise chain whose refusal the user has already been shown. */
export function reported(error: unknown): undefined {
  if (!(error instanceof ServerError)) throw error
}

export interface RequestOptions {
  /** The caller alone answers for a failure: nothing is shown, and the session stays. */
  quiet?: boolean
  /** Is given up when no answer comes: it can be done again without harm, as every GET can. */
  mayGiveUp?: boolean
  /** Is sent to its end even when the page closes meanwhile. */
  outlivesPage?: boolean
  /** For a large file, of which one wants to see how far it is. What the user calls off himself is no failure to tell of. */
  upload?: Upload
}

function headersFor(address: string, token?: string) {
  const headers = new Headers({ 'Accept-Language': getCurrent().id, 'ClientID': getClientIdByDevice() })
  // The token is the platform's own: no other host gets it.
  if (token && address.startsWith(`${appConfig.serverPath}/`)) headers.set('Authorization', token)
  if (appConfig.isDev && address.startsWith('http://localhost:7000')) headers.set('X-Tenant', 'BAC-924')
  return headers
}

/** Turns every date of a body into epoch milliseconds, in the caller's own record. */
function datesToNumbers(body: unknown) {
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
  // A form brings its own type with the boundary of its parts.
  if (body instanceof FormData) return { method, headers, body }
  if (body !== undefined) headers.set('Content-Type', 'application/json')
  datesToNumbers(body)
  return { method, headers, body: JSON.stringify(body) }
}

async function jsonOf(response: Response): Promise<unknown> {
  readServerClock(response)
  const text = await response.text()
  return text ? JSON.parse(text) as unknown : undefined
}

interface Request extends RequestOptions {
  values?: Values
  body?: unknown
}

let asked = 0

/** Whether answers are on their way. */
export const isAsking = () => asked > 0

async function request<Answer>(method: string, path: string, read: (response: Response) => Promise<Answer>, options: Request): Promise<Answer> {
  if (isUserReplaced()) return startAfresh()
  const token = getUser()?.accessToken
  const { values, body, quiet, mayGiveUp = method === 'GET', outlivesPage, upload } = options
  // Without its last part, the address of one record is that of them all.
  const address = fillAddress(path, values, method === 'PUT' || method === 'DELETE')
  const sent = { ...asSent(method, address, body, token), keepalive: outlivesPage }
  asked++
  try {
    // Whoever saves is never told that it failed while the server may still be at work.
    const response = await (upload ? uploadFetch(address, sent, upload) : (mayGiveUp ? fetchWithTimeout : fetch)(address, sent))
    if (!response.ok) throw new ServerError(response.status, await bodyOf(response))
    return await read(response)
  }
  catch (error) {
    // Whatever kept a whole answer from arriving is the same to the user: the network, a proxy, half a body.
    const failure = error instanceof ServerError ? error : new ServerError(-1)
    debug('Request failed:', error)
    if (!quiet && !upload?.signal.aborted) refuse(failure, token)
    if (!quiet && !mayGiveUp && isInDoubt(failure)) reloadAfterLostResponse()
    throw failure
  }
  finally {
    asked--
  }
}

const unexpected = () => new TypeError('The answer is not what was asked for')

/** Reads an answer that has to be of a kind: an empty one, or a proxy's own, has failed like none at all. */
const expecting = <Answer>(isOfKind: (answer: Record<string, unknown>) => boolean) => async (response: Response) => {
  const answer = await jsonOf(response)
  if (!isRecord(answer) || !isOfKind(answer)) throw unexpected()
  return answer as Answer
}

const isFilled = (answer: object) => Object.keys(answer).length > 0
// A list may come without its rows when it has none.
const isPage = ({ results, paginationInfo }: Record<string, unknown>) => Array.isArray(results ?? []) && isRecord(paginationInfo)
const isList = ({ results, paginationInfo, ...others }: Record<string, unknown>) =>
  Array.isArray(results ?? []) && (results !== undefined || paginationInfo !== undefined || !isFilled(others))
const expectingRows = <Answer extends { results: unknown[] }>(isOfKind: typeof isPage) => async (response: Response) => {
  const answer = await expecting<Answer>(isOfKind)(response)
  answer.results ??= []
  return answer
}

async function recordOrNothing<Answer>(response: Response) {
  const answer = await jsonOf(response)
  return isRecord(answer) && isFilled(answer) ? answer as Answer : undefined
}

/** Asks for a record. */
export const get = <Answer>(path: string, values?: Values, options?: RequestOptions) =>
  request('GET', path, expecting<Answer>(isFilled), { values, ...options })
/** Asks for a record that there needn't be. */
export const getIfAny = <Answer>(path: string, values?: Values, options?: RequestOptions) => request('GET', path, recordOrNothing<Answer>, { values, ...options })
/** Asks for a list that comes whole. */
export const getList = <Row>(path: string, values?: Values) =>
  request('GET', path, expectingRows<WholeList<Row>>(isList), { values })
/** The same where the list is the whole answer. */
export const getRows = <Row>(path: string, values?: Values) => request('GET', path, async (response) => {
  const answer = await jsonOf(response)
  if (!Array.isArray(answer)) throw unexpected()
  return answer as Row[]
}, { values })
export const getFile = (path: string, options: RequestOptions = {}) => request('GET', path, async (response) => {
  const file = await response.arrayBuffer()
  if (!file.byteLength) throw unexpected()
  return file
}, options)

/** The same with the kind of the file, as the server tells it. */
export const getBlob = (path: string) => request('GET', path, response => response.blob(), {})

/** The file where it can hold markup, or nobody knows; nothing where a browser only shows or saves it. */
export const getIfMarkup = (path: string) => request('GET', path, async (response) => {
  const type = response.headers.get('Content-Type')
  if (!type || /html|[/+]xml/.test(type)) return response.blob()
  await response.body?.cancel()
  return undefined
}, {})

/** These only want it done; whatever is answered beside that is dropped. */
export const post = async (path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  void await request('POST', path, jsonOf, { values, body, ...options })
export const put = async (path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  void await request('PUT', path, jsonOf, { values, body, ...options })
export const remove = async (path: string, values?: Values) => void await request('DELETE', path, jsonOf, { values })

/** These want a record back, such as the saved one, and have failed without it. */
export const postFor = <Answer>(path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  request('POST', path, expecting<Answer>(isFilled), { values, body, ...options })
export const putFor = <Answer>(path: string, body: unknown, values?: Values) =>
  request('PUT', path, expecting<Answer>(isFilled), { values, body })
/** Changes the stored record that has this identifier; one that has none is stored anew. */
export const saveFor = <Answer>(path: string, record: { id?: string | number | null }, values?: Values) => record.id
  ? putFor<Answer>(`${path}/:id`, record, { ...values, id: record.id })
  : postFor<Answer>(path, record, values)
/** These take the answer if there is one. */
export const postForAny = <Answer>(path: string, body: unknown, values?: Values, options?: RequestOptions) =>
  request('POST', path, recordOrNothing<Answer>, { values, body, ...options })
export const putForAny = <Answer>(path: string, body: unknown, values?: Values) => request('PUT', path, recordOrNothing<Answer>, { values, body })

/** Which part of a list is wanted; pages count from 1. Without any of it the server sends everything. */
export interface PageQuery {
  pag?: number
  lim?: number
  search?: string
}

/** Leaves out what wasn't given: nothing, 0, an empty text, false. */
export const given = (values: Values): Values => Object.fromEntries(Object.entries(values).filter(([, value]) => value))

/** Asks for a part of a list. */
export const getPage = <Row>(path: string, page: PageQuery = {}, filter: object = {}, values: Values = {}, options?: RequestOptions) =>
  request('GET', path, expectingRows<PageResult<Row>>(isPage), { values: { ...filter as Values, ...given({ ...page }), ...values }, ...options })
/** The same where the question is too long for an address. */
export const searchPage = <Row>(path: string, body: unknown, values: Values) =>
  request('POST', path, expectingRows<PageResult<Row>>(isPage), { values, body, mayGiveUp: true })
export const searchList = <Row>(path: string, body: unknown, options?: RequestOptions) =>
  request('POST', path, expectingRows<WholeList<Row>>(isList), { body, mayGiveUp: true, ...options })
