import type { Notification } from './records'
import { onScopeDispose } from 'vue'
import { type Loaded, type LoadOptions, useLoad } from '@/core/server/useLoad'
import { onNotification } from './NotificationService'

interface LiveOptions<Value> extends Omit<LoadOptions<Value>, 'every' | 'once'> {
  /** Whether the record will change no more. */
  ends?: (shown: Value) => boolean
}

const period = 30_000
const live = new Set<() => void>()

/** Brings up to date what notices concern: those from before the connection to the broker were missed. */
export const refreshLive = () => live.forEach(refresh => refresh())

/** Refreshes something on each notice that concerns it, for as long as the calling component lives. */
export function followNotices(refresh: () => void, concerns: (notice: Notification) => boolean) {
  onNotification(notice => concerns(notice) && refresh())
  live.add(refresh)
  onScopeDispose(() => live.delete(refresh))
}

/** A record that others work on: loaded again on each notice that concerns it, and every 30 seconds. */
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
