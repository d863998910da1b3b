import type { Notification } from './records'
import { type Loaded, type LoadOptions, useLoad } from '@/core/server/useLoad'
import { onNotification } from './NotificationService'

interface LiveOptions<Value> extends Omit<LoadOptions<Value>, 'every' | 'once'> {
  /** Whether the record can't change any more. */
  ends?: (shown: Value) => boolean
}

const period = 30_000

/** Loads a record, and reloads it after notices about it and every 30 seconds. */
export function useLive<Value>(
  ask: () => Promise<Value>,
  concerns: (notice: Notification, shown: Value) => boolean,
  { ends = () => false, ...options }: LiveOptions<Value> = {},
): Loaded<Value> {
  const hasEnded = (shown?: Value) => shown !== undefined && ends(shown)
  const loaded = useLoad(ask, { every: shown => (hasEnded(shown) ? null : period), ...options })
  const refresh = () => hasEnded(loaded.value) || loaded.refresh()
  onNotification(notice => (loaded.value === undefined || concerns(notice, loaded.value)) && refresh(), refresh)
  return loaded
}
