import type { FastifyInstance, FastifyRequest, HTTPMethods } from 'fastify'
import { type Fields, fieldsOf } from './fields.ts'
import type { Records } from '../records.ts'
import type { Language } from './refusal.ts'
import { type Caller, callerOf } from './sessions.ts'

type NamedIn<Path extends string> = Path extends `${string}:${infer Name}/${infer Rest}`
  ? Name | NamedIn<Rest>
  : Path extends `${string}:${infer Name}`
    ? Name
    : never

export interface UploadedFile {
  name: string
  type: string
  data: Buffer
  /** Sent as a download even where a browser could show it, as it does with a PDF. */
  isAttachment?: boolean
}

/** What a request handler receives; `params` holds the parameters of its path. */
export interface Call<Name extends string = string> {
  /** The signed-in user. On an `open` route, reading it without a valid token ends the request with 401. */
  readonly caller: Caller
  language: Language
  params: Record<Name, string>
  query: Fields
  body: Fields
  files: UploadedFile[]
}

/** The return value of a handler is sent as JSON, an `UploadedFile` as a file. An `open` route needs no sign-in. */
type Route = <Path extends string>(path: Path, answer: (call: Call<NamedIn<Path>>) => unknown, options?: { open?: boolean }) => void
export type Api = Record<'get' | 'post' | 'put' | 'delete', Route>

/** Links can't send headers, so the query may carry the same values; it takes precedence over the headers. */
function headerOf(request: FastifyRequest, name: string) {
  const value = (request.query as Record<string, unknown>)[name] ?? request.headers[name.toLowerCase()]
  return typeof value === 'string' ? value : ''
}

export const languageOf = (request: FastifyRequest): Language =>
  headerOf(request, 'Accept-Language').toLowerCase().startsWith('it') ? 'it' : 'en'

const isFile = (answer: unknown): answer is UploadedFile =>
  answer !== null && typeof answer === 'object' && 'data' in answer && Buffer.isBuffer(answer.data)

/** Answers a `Range` header such as `bytes=0-65535` with that part of the file; without one the whole file is sent. */
function partOf(data: Buffer, range = '') {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? []
  if (!from && !to) return { status: 200, headers: {}, data }
  const start = from ? Number(from) : Math.max(0, data.length - Number(to))
  const end = Math.min(data.length, from && to ? Number(to) + 1 : data.length)
  if (start >= end) return { status: 416, headers: { 'content-range': `bytes */${data.length}` }, data: Buffer.alloc(0) }
  return { status: 206, headers: { 'content-range': `bytes ${start}-${end - 1}/${data.length}` }, data: data.subarray(start, end) }
}

/** Registers the routes of one service, such as `vorkanta-core`. */
export function apiOf(server: FastifyInstance, records: Records, service: string): Api {
  const route =
    (method: HTTPMethods): Route =>
    (path, answer, { open = false } = {}) => {
      server.route({
        method,
        url: `/${service}/v1/${path}`,
        async handler(request, reply) {
          let caller: Caller | undefined
          const call = {
            get caller() {
              return (caller ??= callerOf(records, headerOf(request, 'Authorization')))
            },
            language: languageOf(request),
            params: request.params as Record<NamedIn<typeof path>, string>,
            query: fieldsOf(request.query),
            body: fieldsOf(request.body),
            files: request.headers['content-type']?.startsWith('multipart/') ? (request.body as UploadedFile[]) : [],
          }
          if (!open) void call.caller
          const result = await answer(call)
          if (!isFile(result)) return reply.send(result ?? {})
          const isPdf = result.type === 'application/pdf'
          const part = partOf(result.data, request.headers.range)
          return (
            reply
              .status(part.status)
              .headers({ 'accept-ranges': 'bytes', ...part.headers })
              .type(result.type)
              // Uploaded files may contain scripts (XSS): all but PDFs are sandboxed, and downloaded instead of opened.
              .header('content-security-policy', isPdf ? undefined : `sandbox; default-src 'none'; style-src 'unsafe-inline'`)
              .header('x-content-type-options', 'nosniff')
              .header(
                'content-disposition',
                `${isPdf && !result.isAttachment ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(result.name)}`,
              )
              .send(part.data)
          )
        },
      })
    }
  return { get: route('GET'), post: route('POST'), put: route('PUT'), delete: route('DELETE') }
}
