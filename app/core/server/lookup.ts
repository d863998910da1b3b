import { shallowRef } from 'vue'
import { ignored } from '../log'
import { isRefusal, reported } from './server'

const retryDelay = 5000

/**
 * Choices that all forms share: asked for when they are first read, and repeated until they are there. Whoever has read them, also
 * in a `computed`, gets them when they come; until then they are `empty`.
 */
export function lookup<Value>(ask: () => Promise<Value>, empty: Value) {
  const value = shallowRef(empty)
  let request: Promise<Value> | undefined
  /** A failure is told once, however often it is repeated. */
  let isTold = false
  function tell(error: unknown) {
    if (isTold) return ignored(error)
    isTold = true
    reported(error)
  }

  async function run(): Promise<Value> {
    try {
      value.value = await ask()
      isTold = false
      return value.value
    } catch (error) {
      request = undefined
      if (!isRefusal(error)) setTimeout(read, retryDelay)
      throw error
    }
  }
  /** Resolves when they are there, or fails with the question under way. */
  const load = () => (request ??= run())
  function read(): Value {
    load().catch(tell)
    return value.value
  }
  return { load, read }
}
