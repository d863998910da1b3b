import { reported, ServerError } from '@/core/server/server'

/** Error code of the server: something else was started here meanwhile, or the template was changed. */
const conflictCode = 126

/** Returns the started production or order. If another user was faster, shows the server's message and returns undefined. */
export async function reportConflict<Started>(start: Promise<Started>): Promise<Started | undefined> {
  try {
    return await start
  } catch (error) {
    if (error instanceof ServerError && error.body?.code === conflictCode) return reported(error)
    throw error
  }
}
