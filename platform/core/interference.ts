import { Readable } from 'node:stream'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { setTimeout as wait } from 'node:timers/promises'

export interface Interference {
  /** In milliseconds. Without another option the normal response is sent, only later. */
  delay?: number
  status?: number
  /** The body to respond with: an object is sent as JSON, a string as it is. */
  body?: unknown
  /** Responds without a body. */
  empty?: boolean
  /** Closes the connection without handling the request. */
  drop?: boolean
  /** Handles the request, but closes the connection before the response is complete. */
  lose?: boolean
}

/**
 * How responses send empty fields (null, an empty string, an empty list): as they are, left out, or as null. Servers differ
 * in that. With `required`, filled ones are left out too wherever the program's types allow it; with `odd`, the last record of
 * each list has nothing but its id.
 */
export type EmptyMembers = 'whole' | 'omitted' | 'null' | 'required' | 'odd'

/** Without these answers whole, the program doesn't know which pages there are for the user. */
const ofSession = /\/(?:login|refreshToken|ownProfile|ownGroup)$/

function withOddRecord(answer: unknown) {
  const { results } = answer as { results?: Record<string, unknown>[] }
  if (!Array.isArray(results) || results.length < 2) return answer
  const { id, vrkId } = results.at(-1)!
  return { ...(answer as object), results: [...results.slice(0, -1), { id, vrkId }] }
}

function withoutEmpty(answer: unknown, how: 'omitted' | 'null'): unknown {
  return JSON.parse(JSON.stringify(answer), function (this: unknown, name, value: unknown) {
    const isEmpty = value === null || value === '' || (Array.isArray(value) && !value.length)
    if (!isEmpty || !name || Array.isArray(this)) return value
    return how === 'null' ? null : undefined
  })
}

export interface AskedRequest {
  method: string
  path: string
  query: Record<string, unknown>
  headers: Record<string, unknown>
  body: unknown
}

const mostRequests = 1000

/** For tests: records the latest requests, and injects faults into responses. */
export function interceptRequests(server: FastifyInstance) {
  const requests: AskedRequest[] = []
  const lost = new WeakSet<FastifyRequest>()
  let emptyMembers: EmptyMembers = 'whole'
  let mostRows = Infinity
  const planned: { method: string; path: string; interference: Interference }[] = []

  server.addHook('preHandler', async (request, reply) => {
    const path = request.url.split('?')[0]!
    requests.push({
      method: request.method,
      path,
      query: request.query as AskedRequest['query'],
      headers: request.headers,
      body: request.body,
    })
    if (requests.length > mostRequests) requests.shift()
    const { lim = mostRows, ...query } = request.query as AskedRequest['query']
    if (mostRows < Infinity) request.query = { ...query, lim: Math.min(Number(lim), mostRows) }

    const index = planned.findIndex(plan => plan.method === request.method && (path === plan.path || path.endsWith(`/${plan.path}`)))
    if (index < 0) return
    const { delay, status, body, empty, drop, lose } = planned.splice(index, 1)[0]!.interference
    if (delay) await wait(delay)
    if (lose) lost.add(request)
    if (drop) {
      reply.hijack()
      request.raw.socket.destroy()
    } else if (status || body !== undefined || empty) {
      return reply.status(status ?? 200).send(body)
    }
  })

  server.addHook('preSerialization', async ({ url }, _reply, answer) => {
    if (emptyMembers === 'whole') return answer
    if (emptyMembers === 'omitted' || emptyMembers === 'null') return withoutEmpty(answer, emptyMembers)
    if (ofSession.test(url.split('?')[0]!)) return answer
    if (emptyMembers === 'odd') return withOddRecord(answer)
    // Loaded only now, as it brings the compiler along.
    const { withoutOptional } = await import('./optionalMembers.ts')
    return withoutOptional(answer)
  })

  server.addHook('onSend', async (request, _reply, answer) => {
    if (!lost.has(request)) return answer
    // A browser repeats a request by itself when the connection closes without any response.
    return Readable.from(
      (async function* () {
        yield '{'
        await wait(20)
        request.raw.socket.destroy()
      })(),
    )
  })

  return {
    requests,
    sendEmptyMembers: (how: EmptyMembers) => void (emptyMembers = how),
    sendAtMost: (rows: number) => void (mostRows = rows),
    /** Plans a fault for the next request to a route. The path may leave out its start, such as `users/ownProfile`. */
    next: (method: string, path: string, interference: Interference) => void planned.push({ method, path, interference }),
  }
}
