import type { QSelect } from 'quasar'
import { nextTick, type Ref, shallowReactive } from 'vue'
import { reported } from '../server/server'

const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 }

/**
 * The list of a select with a server-side search, `<q-select v-bind="choice" />`. It searches when it opens and, once told by
 * `search`, `delay` milliseconds after the last key. Outdated responses are dropped. `highlighted` chooses the option that is
 * highlighted first.
 */
export function useSearchChoice<Row>(
  select: Readonly<Ref<QSelect | null>>,
  ask: (search: string) => Promise<Row[]>,
  highlighted: (search: string, options: Row[]) => Row | undefined,
  delay = 300,
) {
  let latestCall = 0
  let isOpen = false
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Aborts the pending filter call of QSelect. */
  let cancel = () => {}
  /** The search text that the open list belongs to. */
  let resultsFor: string | undefined
  /** Index of the option that was chosen last, from which the arrow keys go on. */
  let last = -1

  /** Drops a pending search, since its response would reopen the list. */
  function stop() {
    clearTimeout(timer)
    isOpen = choice.loading = false
    resultsFor = undefined
    last = -1
    latestCall++
    cancel()
  }

  /** Searches for a typed text. */
  function search(text: string) {
    clearTimeout(timer)
    // The field may be left before the timeout, and then nothing is searched.
    choice.loading = false
    resultsFor = undefined
    latestCall++
    select.value?.setOptionIndex(-1)
    timer = setTimeout(() => select.value?.filter(text), delay)
  }

  /** Highlights no option, since the next Enter would choose it again, which removes it. */
  function unmark() {
    const index = select.value?.getOptionIndex() ?? -1
    if (index !== -1) last = index
    select.value?.setOptionIndex(-1)
  }

  const choice = shallowReactive({
    options: [] as Row[],
    useInput: true,
    // Never: QSelect's own search after typing can't be stopped, and would reopen a closed list.
    inputDebounce: 2 ** 31 - 1,
    /** Lets styles detect typed text by `:placeholder-shown`, to hide the selected option meanwhile. */
    placeholder: ' ',
    loading: false,

    onKeydown({ key }: KeyboardEvent) {
      const step = steps[key]
      if (!step) return
      if (select.value?.getOptionIndex() === -1) select.value.setOptionIndex(last)
      last = -1
      // Wrap around at the ends: QSelect would highlight no option in between, and Enter would select none.
      void nextTick(() => select.value?.getOptionIndex() === -1 && select.value.moveOptionSelection(step, true))
    },

    onPopupHide: stop,

    async onFilter(search: string, update: (fill: () => void, then?: (select: QSelect) => void) => void, giveUp: () => void) {
      const call = ++latestCall
      cancel = giveUp
      resultsFor = undefined
      last = -1
      // Keeps the list open until the response arrives.
      if (isOpen || choice.options.length) update(() => {})
      choice.loading = true
      try {
        const text = search.trim()
        const options = await ask(text)
        if (call !== latestCall) return
        isOpen = true
        update(
          () => (choice.options = options),
          shown => {
            if (call !== latestCall) return
            resultsFor = text
            // QSelect has highlighted the chosen value.
            if (text) shown.setOptionIndex(options.indexOf(highlighted(text, options)!))
            // Enter would remove it.
            else if (shown.$props.multiple) shown.setOptionIndex(-1)
          },
        )
      } catch (error) {
        if (call === latestCall) giveUp()
        reported(error)
      } finally {
        if (call === latestCall) choice.loading = false
      }
    },
  })

  /** The highlighted option, if the open list belongs to exactly this text. */
  const optionFor = (text: string) => (text === resultsFor ? choice.options[select.value!.getOptionIndex()] : undefined)

  return { choice, search, stop, unmark, optionFor }
}
