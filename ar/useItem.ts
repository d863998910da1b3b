import type { ArQuery } from './query'
import { computed, shallowRef } from 'vue'
import { getRecap, itemIdIn, type ItemRecap, type ModuleKey, modulesOf, RecapError } from './recap'
import { type ArText } from './texts'

/** Pause in milliseconds before a refused code is requested again. */
const retryPause = 2000

/** Loads the item whose QR code was read beside the marker. */
export function useItem(query: ArQuery, tell: (text: ArText) => void) {
  const recap = shallowRef<ItemRecap>()
  const isLoading = shallowRef(false)
  const chosen = shallowRef<ModuleKey>()
  /** The last code; it is ignored when it is read again. */
  let code: string | undefined
  /** Identifies the latest request, to ignore answers to earlier ones. */
  let currentRequest = {}

  const modules = computed(() => (recap.value ? modulesOf(recap.value) : []))

  /** Called when the marker has disappeared. */
  function clear() {
    code = recap.value = chosen.value = undefined
    currentRequest = {}
    isLoading.value = false
  }

  async function show(text: string) {
    if (text === code) return
    code = text
    const id = itemIdIn(text)
    if (!id) return tell('invalid_qrcode')

    const request = (currentRequest = {})
    isLoading.value = true
    try {
      const found = await getRecap(id, query)
      if (request === currentRequest) recap.value = found
    } catch (error) {
      tell(error instanceof RecapError ? error.text : 'generic_rest_error')
      // The code is probably still visible, and would otherwise be requested many times a second.
      setTimeout(() => request === currentRequest && (code = undefined), retryPause)
    }
    if (request === currentRequest) isLoading.value = false
  }

  return {
    recap,
    modules,
    isLoading,
    module: computed({ get: () => chosen.value ?? modules.value[0], set: key => (chosen.value = key) }),
    /** False while an item is loading or shown. */
    needsCode: () => !isLoading.value && !recap.value,
    show,
    clear,
  }
}
