import fastify, { type FastifyError } from 'fastify'
import type { AppConfig } from '../app/core/settings.ts'
import { type Api, apiOf, languageOf } from './core/api.ts'
import { readBodies } from './core/bodies.ts'
import { allowOtherOrigins } from './core/cors.ts'
import { type AskedRequest, type EmptyMembers, interceptRequests, type Interference } from './core/interference.ts'
import { type TimeListener, startPlantClock } from './core/plantClock.ts'
import { type Notice, startNotices } from './core/notices.ts'
import { serveProgram } from './core/program.ts'
import { createRecords, type Records } from './records.ts'
import { answerOf, refusalOf, refuseAsUnknown } from './core/refusal.ts'
import * as services from './services/index.ts'
import { startSignalling } from './core/signalling.ts'
import { notifyWorkers } from './organisation/notifyWorkers.ts'

export interface PlatformOptions {
  /** Any free port when missing. */
  port?: number
  host?: string
  /** Folder of the built program. */
  program?: string
  settings?: Partial<AppConfig>
  /** Speed of the plant's clock, 1 for real time. When missing, the simulation goes on only with calls of `pass`. */
  speed?: number
  /** Enables the routes of `services/sensorFeed.ts`, with which anybody can post sensor values. Default: whether `SENSOR_FEED` is set. */
  feedable?: boolean
}

export interface Platform {
  address: string
  records: Records
  requests: AskedRequest[]
  next(method: string, path: string, interference: Interference): void
  /** Changes how responses send empty fields; by default they are sent as they are. */
  sendEmptyMembers(how: EmptyMembers): void
  /** Limits the pages of lists to so many rows, also of lists that are asked for without a page. */
  sendAtMost(rows: number): void
  /** Sends a notice to a user, as another user's work would. */
  publish(userVrkId: string, notice: Notice): void
  /** Puts the plant's clock forward by so many milliseconds, and simulates what happens in them. */
  pass: TimeListener
  /** The time by the plant's clock. */
  now: () => number
  stop(): Promise<void>
}

/** A service: a function that registers its routes. */
export type Service = (platform: {
  at: (service: string) => Api
  records: Records
  publish: Platform['publish']
  /** Sends a notice to everybody who works on an item. */
  notify: ReturnType<typeof notifyWorkers>
  /** Whether a user can be called. */
  isPresent: (vrkId: string) => boolean
  /** Registers a function that runs whenever time has passed in the plant. */
  onTimePassed: (listener: TimeListener) => void
  now: Platform['now']
  /** Whether the plant's clock ticks by itself, as in the demonstration. Only then simulated workers are at work. */
  clockRuns: boolean
  /** Folder of the built program. */
  program?: string
  feedable: boolean
}) => void

/**
 * Starts the stand-in. It runs in plain Node.js, which can't resolve the program's `@/` paths: from files of `app/` that
 * import values by such paths, only types may be imported here.
 */
export async function startPlatform({
  port = 0,
  host = '127.0.0.1',
  program,
  settings,
  speed = 0,
  feedable = Boolean(process.env.SENSOR_FEED),
}: PlatformOptions = {}): Promise<Platform> {
  const server = fastify({ forceCloseConnections: true, bodyLimit: 12 * 1024 * 1024 })
  const records = createRecords()

  allowOtherOrigins(server)
  readBodies(server)
  const { requests, next, sendEmptyMembers, sendAtMost } = interceptRequests(server)
  server.setNotFoundHandler(refuseAsUnknown)
  server.setErrorHandler((error: FastifyError, request, reply) => {
    const refusal = refusalOf(error)
    if (refusal.status >= 500) console.error(error)
    return reply.status(refusal.status).send(answerOf(refusal, languageOf(request)))
  })
  const publish = await startNotices(server, records)
  const { isPresent } = startSignalling(server, records)
  const { pass, onTimePassed, now, clockRuns } = startPlantClock(server, speed)
  const notify = notifyWorkers(records, publish)
  for (const register of Object.values<Service>(services))
    register({
      program,
      records,
      publish,
      notify,
      isPresent,
      onTimePassed,
      now,
      clockRuns,
      feedable,
      at: service => apiOf(server, records, service),
    })
  await serveProgram(server, { program, settings })

  const address = await server.listen({ port, host })
  return { address, records, requests, next, sendEmptyMembers, sendAtMost, publish, pass, now, stop: () => server.close() }
}
