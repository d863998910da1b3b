import { isCodeLoadError, showCodeLoadError } from './codeLoadError'
import { ignored } from './log'

const retryDelay = 30_000

/** Repeats what has no place on the screen until it succeeds, such as loading code that is needed later. */
export async function untilDone<Result>(run: () => Promise<Result>): Promise<Result> {
  for (let failures = 1; ; failures++) {
    try {
      return await run()
    } catch (error) {
      ignored(error)
      // Repeating doesn't help, so the user has to reload the page.
      if (failures === 2 && isCodeLoadError(error)) showCodeLoadError()
    }
    await new Promise(resolve => setTimeout(resolve, retryDelay))
  }
}
