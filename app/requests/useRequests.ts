/*
 * Keeps the list of a record's requests up to date. Every load asks for all ids in parallel; a
 * change of the ids or of the current request, or a production notice about a listed request,
 * triggers a refresh.
 */
import type { Request, RequestId } from './records'
import { watch } from 'vue'
import { isGoneFor } from '@/core/server/server'
import { type Loaded, useLoad } from '@/core/server/useLoad'
import { eventOf, moduleOf, type Notification } from '@/notifications/records'
import { onNotification } from '@/notifications/NotificationService'

/** A record with requests: a production, or a stage of an order. */
interface Named {
  id: unknown
  requestIds: RequestId[]
  currentRequestId?: RequestId | null
}

const events = ['REQUEST_OPENING', 'REQUEST_ACCEPTANCE', 'REQUEST_CLOSURE', 'REQUEST_JOIN']

/** Loads the requests of a record, without those that the user may not read. */
export function useRequests(named: () => Named | undefined, ask: (id: RequestId) => Promise<Request>): Loaded<Request[]> {
  async function askIfReadable(id: RequestId) {
    try {
      return await ask(id)
    } catch (error) {
      // An empty array disappears in `flat()` below: `[[], second]` becomes `[second]`. Other
      // errors are thrown again and fail the whole load, so no incomplete list passes for a full
      // one.
      if (isGoneFor(error)) return []
      throw error
    }
  }
  const ids = () => named()?.requestIds ?? []
  const requests = useLoad(async () => (await Promise.all(ids().map(askIfReadable))).flat(), { of: () => named()?.id })
  // Watches a string, such as "1,2 2", because it is compared by value: a new record object with
  // the same ids doesn't cause a refresh.
  watch(() => `${ids().join()} ${named()?.currentRequestId}`, requests.refresh)

  // Compares as text, since the id in a notice may be a number or a string.
  const isKnown = ({ info }: Notification) => ids().some(id => String(id) === String(info.requestId))
  const concerns = (notice: Notification) => moduleOf(notice) === 'PRODUCTION' && events.includes(eventOf(notice)) && isKnown(notice)
  onNotification(notice => concerns(notice) && requests.refresh(), requests.refresh)
  return requests
}
