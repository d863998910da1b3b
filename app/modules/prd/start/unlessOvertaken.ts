import { reported, ServerError } from '@/core/server/server'

/** The server's word for what can't start any more: somebody else has started something there, or changed what it starts from. */
const overtaken = 126

/** Gives what was started, or nothing when somebody else was faster, which it tells. */
export async function unlessOvertaken<Started>(start: Promise<Started>): Promise<Started | undefined> {
  try {
    return await start
  } catch (error) {
    if (error instanceof ServerError && error.body?.code === overtaken) return reported(error)
    throw error
  }
}
