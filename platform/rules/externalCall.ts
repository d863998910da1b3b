/*
 * Fills the placeholders of a rule's HTTP request, sends it and turns the result into an Outcome:
 * a status and a body if there was an answer, or else an error text. Failures of the call are thus
 * returned, not thrown.
 */
import type { Fields } from '../core/fields.ts'
import { fillText, fillTexts, type Placeholders } from './placeholders.ts'

/**
 * In milliseconds. It covers reading the body too, since the signal stays in force until the
 * response is read.
 */
const timeout = 5000
/** Longer responses are cut off. */
const mostBytes = 100_000

export interface Outcome {
  /** Missing when there was no answer. */
  status?: number
  body?: unknown
  error?: string
}

const isOwnMachine = ({ hostname, protocol }: URL) =>
  /^https?:$/.test(protocol) && (hostname === 'localhost' || hostname === '[::1]' || /^127(?:\.\d+){3}$/.test(hostname))

async function textOf({ body }: Response) {
  const parts: Uint8Array[] = []
  let length = 0
  for await (const part of body ?? []) {
    parts.push(part)
    length += (part as Uint8Array).length
    // Parts of 60,000 bytes each end the loop after the second, at 120,000, and the result is cut
    // to 100,000.
    if (length > mostBytes) break
  }
  return Buffer.concat(parts).subarray(0, mostBytes).toString()
}

/**
 * A body that is no JSON, or is cut off in the middle of it, stays text.
 */
function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Sends the HTTP request that a rule defines. The stand-in calls only servers on its own machine (localhost). */
export async function callExternalSystem(request: Fields, placeholders: Placeholders = new Map()): Promise<Outcome> {
  const address = fillText(request.text('uri'), placeholders, encodeURIComponent)
  if (!URL.canParse(address)) return { error: 'This is no address.' }
  if (!isOwnMachine(new URL(address))) return { error: `No answer from ${new URL(address).host}.` }
  const method = request.text('method') || 'GET'
  const headers = Object.entries((request.whole('headers') ?? {}) as Record<string, unknown>).map(([name, value]): [string, string] => [
    name,
    fillText(String(value), placeholders),
  ])
  try {
    // A Content-Type of the rule is dropped in any casing, since fetch would join it with the
    // first one. Only POST and PUT carry a body.
    const response = await fetch(address, {
      method,
      redirect: 'manual',
      signal: AbortSignal.timeout(timeout),
      headers: [['Content-Type', 'application/json'], ...headers.filter(([name]) => name.toLowerCase() !== 'content-type')],
      ...(['POST', 'PUT'].includes(method) && { body: JSON.stringify(fillTexts(request.whole('body') ?? {}, placeholders)) }),
    })
    return { status: response.status, body: parsed(await textOf(response)) }
  } catch (error) {
    return { error: error instanceof Error && error.name === 'TimeoutError' ? 'No answer in time.' : 'The call has failed.' }
  }
}
