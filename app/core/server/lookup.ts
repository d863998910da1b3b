import { shallowRef } from 'vue'
import { ignored } from '../log'
import { isSessionOver } from './errorMapping'
import { isRefusal, reported, type ServerError } from './server'

const retryDelay = 5000

/**
 * Choices that all forms share: asked for when they are first read, and repeated until they are there, every five seconds however
 * many read them. Whoever has read them, also in a `computed`, gets them when they come; until then they are `empty`.
 */
export function lookup<Value>(ask: () => Promise<Value>, empty: Value) {
  const value = shallowRef(empty)
  let request: Promise<Value> | undefined
  /** Runs for a while after a failure: until then no reader asks again. */
  let timer: ReturnType<typeof setTimeout> | undefined
  /** A failure is told once, however often it is repeated. */
  let isTold = false
  function tell(error: unknown) {
    if (isTold) return ignored(error)
    isTold = true
    reported(error)
  }

  async function run(): Promise<Value> {
    clearTimeout(timer)
    timer = undefined
    try {
      value.value = await ask()
      isTold = false
      return value.value
    } catch (error) {
      request = undefined
      timer = setTimeout(() => {
        timer = undefined
        // What was refused is asked for again by the next reader, unless only the session has ended.
        if (!isRefusal(error) || isSessionOver(error as ServerError)) read()
      }, retryDelay)
      throw error
    }
  }
  /** Resolves when they are there, or fails with the question under way. */
  const load = () => (request ??= run())
  function read(): Value {
    if (timer === undefined) load().catch(tell)
    return value.value
  }
  return { load, read }
}
