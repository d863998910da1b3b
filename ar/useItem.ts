import type { ArQuery } from './query'
import { computed, shallowRef } from 'vue'
import { getRecap, itemIn, type ItemRecap, type ModuleKey, modulesOf, RecapError } from './recap'
import { type ArText } from './texts'

/** The item whose code was read beside the marker. */
export function useItem(query: ArQuery, tell: (text: ArText) => void) {
  const recap = shallowRef<ItemRecap>()
  const isLoading = shallowRef(false)
  const chosen = shallowRef<ModuleKey>()
  /** The last one that was read; the same again says nothing. */
  let code: string | undefined

  const modules = computed(() => recap.value ? modulesOf(recap.value) : [])

  /** The marker is gone, and with it what lay on it. */
  function clear() {
    code = recap.value = chosen.value = undefined
    isLoading.value = false
  }

  async function show(text: string) {
    if (text === code) return
    code = text
    const id = itemIn(text)
    if (!id) return tell('invalid_qrcode')

    isLoading.value = true
    // A late answer is none to what is asked now.
    const isWanted = () => code === text && isLoading.value
    try {
      const found = await getRecap(id, query)
      if (isWanted()) recap.value = found
    }
    catch (error) {
      tell(error instanceof RecapError ? error.text : 'generic_rest_error')
      if (isWanted()) code = undefined
    }
    if (code === text || code === undefined) isLoading.value = false
  }

  return {
    recap,
    modules,
    isLoading,
    module: computed({ get: () => chosen.value ?? modules.value[0], set: key => chosen.value = key }),
    /** While an item is shown or on its way, no other code is looked for. */
    isReading: () => !isLoading.value && !recap.value,
    show,
    clear,
  }
}
