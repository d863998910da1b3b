import type { ArQuery } from './query'
import { computed, shallowRef } from 'vue'
import { getRecap, itemIn, type ItemRecap, type ModuleKey, modulesOf, RecapError } from './recap'
import { type ArText } from './texts'

/** Before a refused code may be asked for again. */
const retryPause = 2000

/** The item whose code was read beside the marker. */
export function useItem(query: ArQuery, tell: (text: ArText) => void) {
  const recap = shallowRef<ItemRecap>()
  const isLoading = shallowRef(false)
  const chosen = shallowRef<ModuleKey>()
  /** The last one that was read; the same again says nothing. */
  let code: string | undefined
  /** Another one for each question, and once the marker is gone: a late answer is none to what is asked now. */
  let question = {}

  const modules = computed(() => (recap.value ? modulesOf(recap.value) : []))

  /** The marker is gone, and with it what lay on it. */
  function clear() {
    code = recap.value = chosen.value = undefined
    question = {}
    isLoading.value = false
  }

  async function show(text: string) {
    if (text === code) return
    code = text
    const id = itemIn(text)
    if (!id) return tell('invalid_qrcode')

    const own = (question = {})
    isLoading.value = true
    try {
      const found = await getRecap(id, query)
      if (own === question) recap.value = found
    } catch (error) {
      tell(error instanceof RecapError ? error.text : 'generic_rest_error')
      // It is still in view, and would be asked for many times a second.
      setTimeout(() => own === question && (code = undefined), retryPause)
    }
    if (own === question) isLoading.value = false
  }

  return {
    recap,
    modules,
    isLoading,
    module: computed({ get: () => chosen.value ?? modules.value[0], set: key => (chosen.value = key) }),
    /** While an item is shown or on its way, no other code is looked for. */
    isReading: () => !isLoading.value && !recap.value,
    show,
    clear,
  }
}
