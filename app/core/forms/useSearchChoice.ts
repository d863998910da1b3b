import type { QSelect } from 'quasar'
import type { PageResult } from '../records'
import { shallowReactive } from 'vue'
import { reported } from '../server/server'

/** The Enter key then takes what was searched for. */
function markFirst(select: QSelect) {
  select.setOptionIndex(-1)
  select.moveOptionSelection(1, true)
}

/**
 * A select that searches the server's records: `<q-select v-bind="useSearchChoice(ask)" />`.
 * It asks when it opens and 300 ms after the last key, and shows the latest answer only.
 */
export function useSearchChoice<Row>(ask: (search: string) => Promise<Pick<PageResult<Row>, 'results'>>) {
  let newest = 0

  const choice = shallowReactive({
    options: [] as Row[],
    useInput: true,
    inputDebounce: 300,
    /** Styles tell by it whether something is typed, which then hides the present choice. */
    placeholder: ' ',
    loading: false,

    /** The select itself drops what it is told of an overtaken search. */
    async onFilter(search: string, show: (fill: () => void, then?: (select: QSelect) => void) => void, giveUp: () => void) {
      const call = ++newest
      choice.loading = true
      // Else the list would fold away until the answer is here.
      if (choice.options.length) show(() => {})
      try {
        const { results } = await ask(search.trim())
        show(() => choice.options = results, select => search && markFirst(select))
      }
      catch (error) {
        giveUp()
        reported(error)
      }
      finally {
        if (call === newest) choice.loading = false
      }
    },
  })
  return choice
}
