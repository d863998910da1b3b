import type { Notification } from './records'
import { onScopeDispose } from 'vue'
import { type Loaded, type LoadOptions, useLoad } from '@/core/server/useLoad'
import { onNotification } from './NotificationService'

interface LiveOptions<Value> extends Omit<LoadOptions<Value>, 'every' | 'once'> {
  /** Whether the record can't change any more. */
  ends?: (shown: Value) => boolean
}

const period = 30_000
const live = new Set<() => void>()

/** Refreshes everything that depends on notices, since those sent before the connection to the broker were missed. */
export const refreshLive = () => live.forEach(refresh => refresh())

/** Calls `refresh` after each notice for which `concerns` returns true, until the component is unmounted. */
export function followNotices(refresh: () => void, concerns: (notice: Notification) => boolean) {
  onNotification(notice => concerns(notice) && refresh())
  live.add(refresh)
  onScopeDispose(() => live.delete(refresh))
}

/** Loads a record, and reloads it after notices about it and every 30 seconds. */
export function useLive<Value>(
  ask: () => Promise<Value>,
  concerns: (notice: Notification, shown: Value) => boolean,
  { ends = () => false, ...options }: LiveOptions<Value> = {},
): Loaded<Value> {
  const hasEnded = (shown?: Value) => shown !== undefined && ends(shown)
  const loaded = useLoad(ask, { every: shown => (hasEnded(shown) ? null : period), ...options })
  followNotices(
    () => hasEnded(loaded.value) || loaded.refresh(),
    notice => loaded.value === undefined || concerns(notice, loaded.value),
  )
  return loaded
}
