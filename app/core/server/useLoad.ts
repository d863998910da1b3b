import { hasInjectionContext, inject, shallowReactive } from 'vue'
import { dialogKey } from '../dialogs/dialogs'
import { onLostResponse } from './lostResponses'
import { latestOnly } from './latestOnly'
import { isGoneFor, reported } from './server'

export interface Loaded<Value> {
  /** Undefined until the first load succeeds. */
  value?: Value
  /** The last load failed; the previous value is kept. */
  failed: boolean
  /** The record was deleted, or the user has lost access to it. */
  isGone?: boolean
  load: () => Promise<void>
}

/** Loads data as soon as the calling component is created; `load` retries or reloads. */
export function useLoad<Value>(ask: () => Promise<Value>): Loaded<Value> {
  const loadLatest = latestOnly(ask)
  const loaded: Loaded<Value> = shallowReactive({
    failed: false,

    async load() {
      loaded.failed = false
      try {
        const value = await loadLatest()
        if (value !== undefined) loaded.value = value
      } catch (error) {
        Object.assign(loaded, { failed: true, isGone: isGoneFor(error) })
        reported(error)
      }
    },
  })
  // Not in dialogs: a reload could discard what the user is editing.
  if (hasInjectionContext() && !inject(dialogKey, undefined)) onLostResponse(() => void loaded.load())
  void loaded.load()
  return loaded
}
