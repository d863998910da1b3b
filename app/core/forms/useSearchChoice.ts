import type { QSelect } from 'quasar'
import type { PageResult } from '../records'
import { nextTick, shallowReactive } from 'vue'
import { isComposing } from '../browsers'
import { reported } from '../server/server'

const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 }
const textIn = ({ target }: Event) => (target as HTMLInputElement).value

/**
 * Autocomplete: a select with a server-side search, `<q-select v-bind="useSearchChoice(ask)" />`.
 * It searches when it opens and, debounced, `delay` milliseconds after the last key. Outdated responses are dropped.
 */
export function useSearchChoice<Row>(ask: (search: string) => Promise<Pick<PageResult<Row>, 'results'>>, delay = 300) {
  let latestCall = 0
  let isOpen = false
  /** The next search was caused by typing, so it is debounced. */
  let isTyping = false
  /** Aborts the pending filter call of QSelect. */
  let cancel = () => {}
  let select: QSelect | undefined
  /** The search text that the current options belong to. */
  let resultsFor = ''
  /** The search text for which Enter was pressed before its results had arrived. */
  let enterPressedFor: string | undefined

  function selectOption(option?: Row) {
    if (!select) return
    // With multiple choice, Enter must not deselect an option that is already selected.
    if (select.$props.multiple && select.isOptionSelected(option)) select.updateInputValue('', true)
    else select.toggleOption(option)
    select.setOptionIndex(-1)
  }

  function onResults(shown: QSelect, search: string) {
    select = shown
    if (!search) return
    shown.setOptionIndex(-1)
    shown.moveOptionSelection(1, true)
    if (enterPressedFor === search)
      selectOption(choice.options.find(option => shown.isOptionSelected(option) || !shown.isOptionDisabled(option)))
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
      enterPressedFor = undefined
      select?.setOptionIndex(-1)
    },

    /** Enter selects the highlighted result, by default the first one, and waits for pending results. Arrow keys highlight another one. */
    onKeydown(event: KeyboardEvent) {
      const text = textIn(event)
      const step = steps[event.key]
      // Wrap around at the ends: QSelect would highlight no option in between, and Enter would select none.
      if (step) void nextTick(() => select?.getOptionIndex() === -1 && select.moveOptionSelection(step, true))
      if (event.key !== 'Enter' || isComposing(event) || !text) return
      event.preventDefault()
      if (text === resultsFor) selectOption(choice.options[select?.getOptionIndex() ?? 0])
      else enterPressedFor = text
    },

    /** Keeps the typed text when the user only switches to another window. */
    onBlur(event: Event) {
      if (document.hasFocus()) return
      const text = textIn(event)
      void nextTick(() => select?.updateInputValue(text, true))
    },

    /** Drops a pending search, since its response would reopen the list. */
    onPopupHide() {
      isOpen = choice.loading = false
      latestCall++
      cancel()
    },

    async onFilter(search: string, update: (fill: () => void, then?: (select: QSelect) => void) => void, giveUp: () => void) {
      const call = ++latestCall
      cancel = giveUp
      // Keeps the list open until the response arrives.
      if (isOpen || choice.options.length) update(() => {})
      if (isTyping) {
        isTyping = false
        await new Promise(resolve => setTimeout(resolve, delay))
        if (call !== latestCall) return
      }
      choice.loading = true
      try {
        const { results } = await ask(search.trim())
        if (call !== latestCall) return
        isOpen = true
        update(
          () => {
            choice.options = results
            resultsFor = search
          },
          shown => onResults(shown, search),
        )
      } catch (error) {
        if (call === latestCall) giveUp()
        reported(error)
      } finally {
        if (call === latestCall) choice.loading = false
      }
    },
  })
  return choice
}
