import { hasInjectionContext, inject, shallowReactive } from 'vue'
import { dialogKey } from '../dialogs/dialogs'
import { onLostResponse } from './lostResponses'
import { latestOnly } from './latestOnly'
import { isGoneFor, reported } from './server'

export interface Loaded<Value> {
  /** Missing until it is here. */
  value?: Value
  /** The last load brought nothing; what was shown before stays. */
  failed: boolean
  /** There is nothing to load any more. */
  isGone?: boolean
  load: () => Promise<void>
}

/** Loads what a screen shows as soon as it opens; after a failure the user can ask again. */
export function useLoad<Value>(ask: () => Promise<Value>): Loaded<Value> {
  const newest = latestOnly(ask)
  const loaded: Loaded<Value> = shallowReactive({
    failed: false,

    async load() {
      loaded.failed = false
      try {
        const value = await newest()
        if (value !== undefined) loaded.value = value
      }
      catch (error) {
        Object.assign(loaded, { failed: true, isGone: isGoneFor(error) })
        reported(error)
      }
    },
  })
  // What a dialog has loaded is being edited there.
  if (hasInjectionContext() && !inject(dialogKey, undefined)) onLostResponse(() => void loaded.load())
  void loaded.load()
  return loaded
}
