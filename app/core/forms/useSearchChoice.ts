import type { QSelect } from 'quasar'
import { nextTick, shallowReactive } from 'vue'
import { reported } from '../server/server'

/** In milliseconds after the last key. */
const delay = 300

const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 }

/**
 * The list of a select with a server-side search, `<q-select v-bind="choice" />`. It searches when it opens and, debounced, after
 * the last key. Outdated responses are dropped. `highlighted` chooses the option that is highlighted first.
 */
export function useSearchChoice<Row>(
  ask: (search: string) => Promise<Row[]>,
  highlighted: (search: string, options: Row[]) => Row | undefined,
) {
  let latestCall = 0
  let isOpen = false
  /** The next search was caused by typing, so it is debounced. */
  let isTyping = false
  /** A text that was typed before `stop` isn't searched any more. */
  let isStopped = false
  /** Aborts the pending filter call of QSelect. */
  let cancel = () => {}
  let select: QSelect | undefined
  /** The search text that the open list belongs to. */
  let resultsFor: string | undefined

  /** Drops a pending search, since its response would reopen the list. */
  function stop() {
    // QSelect passes a typed text on only after a timeout.
    isStopped ||= isTyping
    setTimeout(() => (isStopped = false))
    isTyping = isOpen = choice.loading = false
    resultsFor = undefined
    latestCall++
    cancel()
  }

  const choice = shallowReactive({
    options: [] as Row[],
    useInput: true,
    // QSelect's own debounce would continue after the list was closed, and reopen it.
    inputDebounce: 0,
    /** Lets styles detect typed text by `:placeholder-shown`, to hide the selected option meanwhile. */
    placeholder: ' ',
    loading: false,

    onInput() {
      isTyping = true
      select?.setOptionIndex(-1)
    },

    onKeydown({ key }: KeyboardEvent) {
      const step = steps[key]
      // Wrap around at the ends: QSelect would highlight no option in between, and Enter would select none.
      if (step) void nextTick(() => select?.getOptionIndex() === -1 && select.moveOptionSelection(step, true))
    },

    onPopupHide: stop,

    async onFilter(search: string, update: (fill: () => void, then?: (select: QSelect) => void) => void, giveUp: () => void) {
      if (isStopped) return giveUp()
      const call = ++latestCall
      cancel = giveUp
      resultsFor = undefined
      // Keeps the list open until the response arrives.
      if (isOpen || choice.options.length) update(() => {})
      if (isTyping) {
        isTyping = false
        await new Promise(resolve => setTimeout(resolve, delay))
        if (call !== latestCall) return
      }
      choice.loading = true
      try {
        const text = search.trim()
        const options = await ask(text)
        if (call !== latestCall) return
        isOpen = true
        update(
          () => (choice.options = options),
          shown => {
            select = shown
            if (call !== latestCall) return
            resultsFor = text
            // QSelect has highlighted the chosen value.
            if (text) shown.setOptionIndex(options.indexOf(highlighted(text, options)!))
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
  const optionFor = (text: string) => (text === resultsFor ? choice.options[select!.getOptionIndex()] : undefined)

  return { choice, stop, optionFor }
}
