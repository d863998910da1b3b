import fastify, { type FastifyError } from 'fastify'
import type { AppConfig } from '../app/core/settings.ts'
import { type Api, apiOf, languageOf } from './core/api.ts'
import { readBodies } from './core/bodies.ts'
import { allowOtherOrigins } from './core/cors.ts'
import { type AskedRequest, type EmptyMembers, type Interference, watch } from './core/interference.ts'
import { type TimeListener, startPlantClock } from './core/plantClock.ts'
import { type Notice, startNotices } from './core/notices.ts'
import { serveProgram } from './core/program.ts'
import { createRecords, type Records } from './records.ts'
import { answerOf, refusalOf, refuseAsUnknown } from './core/refusal.ts'
import * as services from './services/index.ts'
import { startSignalling } from './core/signalling.ts'
import { notifyWorkers } from './organisation/notifyWorkers.ts'

export interface PlatformOptions {
  /** A free one when missing. */
  port?: number
  host?: string
  /** Folder of the built program. */
  program?: string
  settings?: Partial<AppConfig>
  /** How fast time passes in the plant; it stands still when missing. */
  speed?: number
  /** Lets anybody feed sensor values, stop the sensors and set them back. */
  feedable?: boolean
}

export interface Platform {
  address: string
  records: Records
  requests: AskedRequest[]
  next(method: string, path: string, interference: Interference): void
  /** As they are, unless this says otherwise. */
  sendEmptyMembers(how: EmptyMembers): void
  /** Sends a notice to a user, as another user's work would. */
  publish(userVrkId: string, notice: Notice): void
  /** Lets time pass in the plant: so many milliseconds' work gets done. */
  pass: TimeListener
  /** By the clock of the plant, which `pass` puts forward. */
  now: () => number
  stop(): Promise<void>
}

/** What a service gets to register its addresses. */
export type Service = (platform: {
  at: (service: string) => Api
  records: Records
  publish: Platform['publish']
  /** Sends a notice to everybody who works on an item. */
  notify: ReturnType<typeof notifyWorkers>
  /** Whether a user can be called. */
  isPresent: (vrkId: string) => boolean
  /** Registers what happens by itself. */
  onTimePassed: (listener: TimeListener) => void
  now: Platform['now']
  /** Whether the plant goes on by itself, as it does for a demonstration. */
  clockRuns: boolean
  /** Folder of the built program. */
  program?: string
  feedable: boolean
}) => void

export async function startPlatform({ port = 0, host = '127.0.0.1', program, settings, speed = 0, feedable = false }: PlatformOptions = {}): Promise<Platform> {
  const server = fastify({ forceCloseConnections: true, bodyLimit: 12 * 1024 * 1024 })
  const records = createRecords()

  allowOtherOrigins(server)
  readBodies(server)
  const { requests, next, sendEmptyMembers } = watch(server)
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
  for (const register of Object.values<Service>(services)) register({ program, records, publish, notify, isPresent, onTimePassed, now, clockRuns, feedable, at: service => apiOf(server, records, service) })
  await serveProgram(server, { program, settings })

  const address = await server.listen({ port, host })
  return { address, records, requests, next, sendEmptyMembers, publish, pass, now, stop: () => server.close() }
}
