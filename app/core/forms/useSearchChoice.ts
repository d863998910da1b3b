import type { QSelect } from 'quasar'
import type { PageResult } from '../records'
import { nextTick, shallowReactive } from 'vue'
import { reported } from '../server/server'

const steps: Partial<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 }
const textIn = ({ target }: Event) => (target as HTMLInputElement).value

/**
 * A select that searches the server's records: `<q-select v-bind="useSearchChoice(ask)" />`.
 * It asks when it opens and `delay` milliseconds after the last key, and shows the latest answer only.
 */
export function useSearchChoice<Row>(ask: (search: string) => Promise<Pick<PageResult<Row>, 'results'>>, delay = 300) {
  let newest = 0
  let isOpen = false
  /** The next search is for what is being typed. */
  let isTyping = false
  /** Ends the search under way without an answer. */
  let cancel = () => {}
  let select: QSelect | undefined
  /** The text that the options answer. */
  let answered = ''
  /** The Enter key was pressed for this text before its answer was here. */
  let awaited: string | undefined

  function take(option?: Row) {
    if (!select) return
    // Whoever types what is chosen already doesn't want it to go, neither with a second Enter.
    if (select.$props.multiple && select.isOptionSelected(option)) select.updateInputValue('', true)
    else select.toggleOption(option)
    select.setOptionIndex(-1)
  }

  function show(shown: QSelect, search: string) {
    select = shown
    if (!search) return
    shown.setOptionIndex(-1)
    shown.moveOptionSelection(1, true)
    if (awaited === search) take(choice.options.find(option => shown.isOptionSelected(option) || !shown.isOptionDisabled(option)))
  }

  const choice = shallowReactive({
    options: [] as Row[],
    useInput: true,
    // The select's own delay would go on after the list is closed, and then open it again.
    inputDebounce: 0,
    /** Styles tell by it whether something is typed, which then hides the present choice. */
    placeholder: ' ',
    loading: false,

    onInput() {
      isTyping = true
      awaited = undefined
      select?.setOptionIndex(-1)
    },

    /** Enter takes the first that was found for the text as it is now, and waits for it; an arrow key leads to another one. */
    onKeydown(event: KeyboardEvent) {
      const text = textIn(event)
      const step = steps[event.key]
      // Past the last comes the first: the select itself would mark none in between, which Enter then takes.
      if (step) void nextTick(() => select?.getOptionIndex() === -1 && select.moveOptionSelection(step, true))
      if (event.key !== 'Enter' || event.isComposing || !text) return
      event.preventDefault()
      if (text === answered) take(choice.options[select?.getOptionIndex() ?? 0])
      else awaited = text
    },

    /** Whoever only looks into another window comes back to what he was typing. */
    onBlur(event: Event) {
      if (document.hasFocus()) return
      const text = textIn(event)
      void nextTick(() => select?.updateInputValue(text, true))
    },

    /** An answer that comes now would open the list again. */
    onPopupHide() {
      isOpen = choice.loading = false
      newest++
      cancel()
    },

    async onFilter(search: string, update: (fill: () => void, then?: (select: QSelect) => void) => void, giveUp: () => void) {
      const call = ++newest
      cancel = giveUp
      // Else the list would fold away until the answer is here.
      if (isOpen || choice.options.length) update(() => {})
      if (isTyping) {
        isTyping = false
        await new Promise(resolve => setTimeout(resolve, delay))
        if (call !== newest) return
      }
      choice.loading = true
      try {
        const { results } = await ask(search.trim())
        if (call !== newest) return
        isOpen = true
        update(() => {
          choice.options = results
          answered = search
        }, shown => show(shown, search))
      }
      catch (error) {
        if (call === newest) giveUp()
        reported(error)
      }
      finally {
        if (call === newest) choice.loading = false
      }
    },
  })
  return choice
}
