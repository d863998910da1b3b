import { type ErrorResponse, type PageResult, refusalOf, type WholeList } from '../records'
import { fetchWithTimeout } from '@/device/fetchWithTimeout'
import { readServerClock } from '../dates/serverTime'
import { debug, ignored } from '../log'
import { isSignedOut, isUserReplaced, startAfresh } from '../session/shownUser'
import { getUser } from '../session/storedSession'
import { appConfig } from '../settings'
import { readJson } from '../readJson'
import { isRecord } from '../storage'
import { getCurrent } from '../texts/translationsService'
import { forgetFailure } from '../toasts/toasts'
import { errorToast, isRefused, refuse } from './errorMapping'
import { normaliser } from './normalise'
import { fillAddress, getClientIdByDevice, type Values } from './restUtils'
import { countWrite, refreshAll } from './upToDate'
import { type Upload, uploadFetch } from './uploadFetch'

/** A failed request; status -1 if there was no valid response, as after a network error or timeout. */
export class ServerError extends Error {
  readonly status: number
  readonly body: ErrorResponse | undefined
  /** Method and address without the query, by which the message about this failure knows its request. */
  readonly request: string | undefined
  constructor(status: number, body?: ErrorResponse, request?: string) {
    super(body?.message ?? `The server answered ${status}`)
    this.status = status
    this.body = body
    this.request = request
  }
}

/** Whether the server itself has refused the request, so that repeating it is pointless. */
export const isRefusal = (error: unknown) =>
  error instanceof ServerError && Boolean(error.body) && error.status >= 400 && error.status < 500

/** Whether a failed write may have been saved all the same: the response was lost, or a proxy answered with a 5xx error. */
export const isInDoubt = (error: unknown) => error instanceof ServerError && !error.body && (error.status === -1 || error.status >= 500)

/** For the action of a question (`confirm`): tells a refusal, as another user may have been faster, and lets the dialog look into a lost response. */
export function refusalReported(error: unknown): undefined {
  if (isInDoubt(error)) throw error
  return reported(error)
}

/** Whether the record was deleted or the user has lost access to it. A proxy's 403 or 404, which has no JSON body, doesn't count. */
export const isGoneFor = (error: unknown) => error instanceof ServerError && Boolean(error.body) && [403, 404].includes(error.status)

/**
 * For `catch`: tells the user of a failed request, in a toast. Where a view or a dialog shows the failure itself, it isn't needed.
 * Whatever else was thrown is a fault of the program: it goes on to the handler for the whole program, which logs it.
 */
export function reported(error: unknown): undefined {
  if (!(error instanceof ServerError)) throw error
  if (!isRefused(error)) errorToast(error)
}

export interface RequestOptions {
  /** For the login, its renewal and the log of calls: it needs no session, and a refusal doesn't end one. */
  quiet?: boolean
  /**
   * Times out without a response, as every GET does. For requests that only read or that repeat themselves until they are through:
   * they don't count as a change of what is shown.
   */
  mayGiveUp?: boolean
  /** The request completes even if the page is closed meanwhile (`keepalive`). */
  outlivesPage?: boolean
  /** Upload with progress for large files. Cancelling it shows no error. */
  upload?: Upload
}

function headersFor(address: string, token?: string) {
  const headers = new Headers({ 'Accept-Language': getCurrent().id, 'ClientID': getClientIdByDevice() })
  // Never send the access token to other hosts.
  if (token && address.startsWith(`${appConfig.serverPath}/`)) headers.set('Authorization', token)
  if (appConfig.isDev && address.startsWith('http://localhost:7000')) headers.set('X-Tenant', 'BAC-924')
  return headers
}

/** Converts all dates in a request body to epoch milliseconds. Modifies the caller's object. */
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
  const body = (await response.json().catch(ignored)) as unknown
  return isRecord(body) ? refusalOf(body) : undefined
}

function requestInit(method: string, address: string, body: unknown, token?: string): RequestInit {
  const headers = headersFor(address, token)
  // For FormData, the browser sets the Content-Type with the multipart boundary.
  if (body instanceof FormData) return { method, headers, body }
  if (body !== undefined) headers.set('Content-Type', 'application/json')
  datesToNumbers(body)
  return { method, headers, body: JSON.stringify(body) }
}

async function jsonOf(response: Response): Promise<unknown> {
  readServerClock(response)
  const text = await response.text()
  return text ? (JSON.parse(text) as unknown) : undefined
}

interface Request extends RequestOptions {
  values?: Values
  body?: unknown
}

let pending = 0

/** Whether any request is pending. */
export const isAsking = () => pending > 0

async function request<Answer>(
  method: string,
  path: string,
  read: (response: Response) => Promise<Answer>,
  options: Request,
): Promise<Answer> {
  if (isUserReplaced()) return startAfresh()
  // As the server would answer: until somebody signs in again, an open page asks for nothing.
  if (isSignedOut.value && !options.quiet) throw new ServerError(401, { code: 11 })
  const token = getUser()?.accessToken
  const { values, body, quiet, mayGiveUp = method === 'GET', outlivesPage, upload } = options
  // Without its `:id`, the URL of a record would be that of the whole collection.
  const address = fillAddress(path, values, method === 'PUT' || method === 'DELETE')
  const sent = { ...requestInit(method, address, body, token), keepalive: outlivesPage }
  const name = `${method} ${address.split('?')[0]}`
  forgetFailure(name)
  pending++
  try {
    // No timeout for writes: the server may still be processing them.
    const response = await (upload ? uploadFetch(address, sent, upload) : (mayGiveUp ? fetchWithTimeout : fetch)(address, sent))
    if (!response.ok) throw new ServerError(response.status, await bodyOf(response), name)
    return await read(response)
  } catch (error) {
    // Network errors, timeouts and invalid response bodies are all reported as status -1.
    const failure = error instanceof ServerError ? error : new ServerError(-1, undefined, name)
    debug('Request failed:', error)
    if (!quiet) refuse(failure, token)
    // The screen may lack what was saved, or still show what others have deleted.
    if (!mayGiveUp && (isInDoubt(failure) || isGoneFor(failure))) refreshAll()
    throw failure
  } finally {
    pending--
    if (!mayGiveUp) countWrite()
  }
}

const unexpected = () => new TypeError('The answer is not what was asked for')

/** Reads a JSON response and checks its shape. An empty or invalid one, such as a proxy's page, counts as a failed request. */
const expecting =
  <Answer>(isOfKind: (answer: Record<string, unknown>) => boolean) =>
  async (response: Response) => {
    const answer = await jsonOf(response)
    if (!isRecord(answer) || !isOfKind(answer)) throw unexpected()
    return answer as Answer
  }

const isFilled = (answer: object) => Object.keys(answer).length > 0
// The server may omit `results` if a list is empty.
const isPage = ({ results, paginationInfo }: Record<string, unknown>) => Array.isArray(results ?? []) && isRecord(paginationInfo)
const isList = ({ results, paginationInfo, ...others }: Record<string, unknown>) =>
  Array.isArray(results ?? []) && (results !== undefined || paginationInfo !== undefined || !isFilled(others))
const expectingRows =
  <Answer extends { results: unknown[] }>(isOfKind: typeof isPage) =>
  async (response: Response) => {
    const answer = await expecting<Answer>(isOfKind)(response)
    answer.results ??= []
    return answer
  }

/** For a response that only wraps a list, and may be `{}` when the list is empty; `empty` is the wrapper without entries. */
const wrapperLike =
  <Answer extends object>(empty: Answer) =>
  async (response: Response) =>
    normaliser<object>(empty)(
      await expecting<Answer>(answer => !isFilled(answer) || Object.keys(empty).some(name => name in answer))(response),
    ) as Answer

/** Reads the response to a write whose answer needn't be a record, such as "OK". Only a page (HTML) means that a proxy has answered in the server's place. */
async function anyAnswer(response: Response) {
  readServerClock(response)
  const text = await response.text()
  if (/^\s*</.test(text)) throw unexpected()
  return readJson(text)
}

const recordOrNothing =
  <Answer>(read: (response: Response) => Promise<unknown>) =>
  async (response: Response) => {
    const answer = await read(response)
    return isRecord(answer) && isFilled(answer) ? (answer as Answer) : undefined
  }

/** Fetches a record. */
export const get = <Answer>(path: string, values?: Values) => request('GET', path, expecting<Answer>(isFilled), { values })
/** Fetches a record, or undefined if there is none. */
export const getIfAny = <Answer>(path: string, values?: Values) => request('GET', path, recordOrNothing<Answer>(jsonOf), { values })
/** Fetches a list without pagination. */
export const getList = <Row>(path: string, values?: Values) => request('GET', path, expectingRows<WholeList<Row>>(isList), { values })
/** The same for a response that is a bare array. */
export const getRows = <Row>(path: string, values?: Values) =>
  request(
    'GET',
    path,
    async response => {
      const answer = await jsonOf(response)
      if (!Array.isArray(answer)) throw unexpected()
      return answer as Row[]
    },
    { values },
  )
/** The same where the list is a member of a wrapper, such as `{ thresholds: [] }`. */
export const getWrapped = <Answer extends object>(path: string, empty: Answer, values?: Values) =>
  request('GET', path, wrapperLike(empty), { values })
export const getFile = (path: string, options: RequestOptions = {}) =>
  request(
    'GET',
    path,
    async response => {
      const file = await response.arrayBuffer()
      if (!file.byteLength) throw unexpected()
      return file
    },
    options,
  )

/** The same with the MIME type sent by the server. */
export const getBlob = (path: string) => request('GET', path, response => response.blob(), {})

/** Fetches a file only if it may contain markup (HTML, XML, SVG) or has no MIME type; else returns undefined. */
export const getIfMarkup = (path: string) =>
  request(
    'GET',
    path,
    async response => {
      const type = response.headers.get('Content-Type')
      if (!type || /html|[/+]xml/.test(type)) return response.blob()
      await response.body?.cancel()
      return undefined
    },
    {},
  )

/** Writes that ignore the record in the response. */
export const post = async (path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  void (await request('POST', path, anyAnswer, { values, body, ...options }))
export const put = async (path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  void (await request('PUT', path, anyAnswer, { values, body, ...options }))

/** Addresses of records whose deletion has lost its response. */
const maybeDeleted = new Set<string>()
/** Deletes a record. If the response is lost, it tries once more: what is gone then was deleted by the first try. */
export async function remove(path: string, values?: Values): Promise<void> {
  const address = fillAddress(path, values, true)
  const isRepeated = maybeDeleted.has(address)
  try {
    await request('DELETE', path, anyAnswer, { values })
  } catch (error) {
    if (isInDoubt(error)) maybeDeleted.add(address)
    if (isInDoubt(error) && !isRepeated) return remove(path, values)
    if (!isRepeated || !isGoneFor(error) || (error as ServerError).status !== 404) throw error
  }
  maybeDeleted.delete(address)
}

/** Writes that return the record in the response, such as the saved one, and fail without it. */
export const postFor = <Answer>(path: string, body?: unknown, values?: Values, options?: RequestOptions) =>
  request('POST', path, expecting<Answer>(isFilled), { values, body, ...options })
export const putFor = <Answer>(path: string, body: unknown, values?: Values) =>
  request('PUT', path, expecting<Answer>(isFilled), { values, body })
type Key = string | number | null
/** Updates a record that has an id (PUT), or creates a new one (POST). Groups and users are addressed by their `vrkId`. */
export function saveFor<Answer>(path: string, record: { id?: Key; vrkId?: Key }, values?: Values) {
  const id = record.vrkId || record.id
  return id ? putFor<Answer>(`${path}/:id`, record, { ...values, id }) : postFor<Answer>(path, record, values)
}
/** Writes that return the record in the response, or undefined if there is none. */
export const postForAny = <Answer>(path: string, body: unknown, values?: Values) =>
  request('POST', path, recordOrNothing<Answer>(anyAnswer), { values, body })
export const putForAny = <Answer>(path: string, body: unknown, values?: Values) =>
  request('PUT', path, recordOrNothing<Answer>(anyAnswer), { values, body })
export const postForWrapped = <Answer extends object>(
  path: string,
  body: unknown,
  empty: Answer,
  values?: Values,
  options?: RequestOptions,
) => request('POST', path, wrapperLike(empty), { values, body, ...options })
export const putForWrapped = <Answer extends object>(path: string, body: unknown, empty: Answer, values?: Values) =>
  request('PUT', path, wrapperLike(empty), { values, body })

/** Pagination and search of a list; pages count from 1. Without them the server sends everything. */
export interface PageQuery {
  pag?: number
  lim?: number
  search?: string
}

/** Removes falsy values: null, undefined, 0, empty strings and false. */
export const given = (values: Values): Values => Object.fromEntries(Object.entries(values).filter(([, value]) => value))

/** Fetches a page of a list. */
export const getPage = <Row>(path: string, page: PageQuery = {}, filter: object = {}, values: Values = {}) =>
  request('GET', path, expectingRows<PageResult<Row>>(isPage), {
    values: { ...(filter as Values), ...given({ ...page, search: page.search?.trim() }), ...values },
  })
/** The same as a POST, for filters that are too long for a URL. */
export const searchPage = <Row>(path: string, body: unknown, values: Values) =>
  request('POST', path, expectingRows<PageResult<Row>>(isPage), { values, body, mayGiveUp: true })
export const searchList = <Row>(path: string, body: unknown) =>
  request('POST', path, expectingRows<WholeList<Row>>(isList), { body, mayGiveUp: true })
