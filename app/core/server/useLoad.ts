import { shallowReactive } from 'vue'
import { latestOnly } from './latestOnly'
import { reported } from './server'

export interface Loaded<Value> {
  /** Missing until it is here. */
  value?: Value
  failed: boolean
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
        loaded.failed = true
        reported(error)
      }
    },
  })
  void loaded.load()
  return loaded
}
