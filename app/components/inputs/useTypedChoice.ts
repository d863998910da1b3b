import type { QSelect } from 'quasar'
import { computed, nextTick, onDeactivated, type Ref, shallowRef, watch } from 'vue'
import { isComposing } from '@/core/browsers'
import { useSearchChoice } from '@/core/forms/useSearchChoice'
import { useLookups } from '@/core/forms/validity'
import { reported } from '@/core/server/server'
import { meantBy } from './meantBy'

/** What has ended the typing: a key, leaving the field, or submitting the form. */
type End = 'Enter' | 'Tab' | 'leave' | 'submit'

interface Options<Row> {
  select: Readonly<Ref<QSelect | null>>
  chosen: Ref<Row | Row[] | null | undefined>
  /** Records that are found for a text, at most `limit` of them. */
  find: (search: string, limit?: number) => Promise<Row[]>
  nameOf: (row: Row) => string
  isDisabled: () => boolean
  /** In milliseconds from the last key to the search. */
  delay?: number
}

/**
 * Typing in a select. Whatever ends it takes the text out of the input at once; then the record that it means is looked up, while the
 * next name can be typed. The form waits for it, and isn't saved with a text that means nothing or couldn't be looked up.
 */
export function useTypedChoice<Row>({ select, chosen, find, nameOf, isDisabled, delay }: Options<Row>) {
  const text = shallowRef('')
  /** Texts that prevent saving, since they mean nothing or couldn't be looked up. */
  const unread = shallowRef<string[]>([])
  const pending = shallowRef(0)
  /** Number of the latest text or choice: with one choice, the answer to an earlier text is dropped. */
  let latest = 0
  let submissions = 0
  /** The text that Enter has left in the input, since it means several records or none. */
  let entered: string | undefined
  /** The user has typed or pressed Enter, and is still in the field. */
  const isInside = shallowRef(false)
  /** The Escape key was pressed to drop a text, and isn't released yet. */
  let isEscaped = false

  const isMultiple = () => Boolean(select.value?.$props.multiple)
  const all = () => [chosen.value ?? []].flat() as Row[]
  function read(search: string, found: Row[], takesFirst: boolean) {
    const shown = select.value
    if (!shown) return undefined
    const records = { found, chosen: all(), nameOf, valueOf: shown.getOptionValue, isDisabled: shown.isOptionDisabled }
    return meantBy(search, records, takesFirst)
  }
  // Of several records for an entered text, none is highlighted: the user may have gone on before the list has come.
  const list = useSearchChoice(select, find, (search, options) => read(search, options, search !== entered), delay)

  function write(now: string, isSearched = false) {
    text.value = now
    list.unmark()
    select.value?.updateInputValue(now, !isSearched)
  }

  /** Drops what was typed. */
  function clear() {
    latest++
    unread.value = []
    write('')
  }

  /** Drops only the text in the input. Others that prevent saving are shown again later. */
  function drop() {
    const others = unread.value.filter(other => other !== text.value)
    clear()
    unread.value = others
  }

  /** For choices, removals and clearing by the user. */
  function choose(now: Row | Row[] | null) {
    drop()
    chosen.value = now
  }

  let added = Promise.resolve()
  function take(row: Row, end: End) {
    if (end === 'Enter' && !isMultiple()) select.value!.hidePopup()
    // One after the other, since the parent component passes on a choice only with its next update.
    added = added.then(async () => {
      if (!select.value?.isOptionSelected(row)) chosen.value = isMultiple() ? [...all(), row] : row
      await nextTick()
    })
    return added
  }

  /** Keeps a text that prevents saving. The input shows the first one while nothing else is typed. */
  function refuse(...typed: string[]) {
    unread.value = [...unread.value, ...typed]
    if (!text.value && unread.value.length) write(unread.value[0]!)
  }

  async function lookUp(typed: string, end: End) {
    const own = ++latest
    const before = submissions
    const isOutdated = () => !select.value || isDisabled() || (!isMultiple() && own !== latest)
    let found: Row[]
    try {
      found = await find(typed, 100)
    } catch (error) {
      if (!isOutdated()) refuse(typed)
      return reported(error)
    }
    if (isOutdated()) return
    // Which of several is meant, only the list can tell.
    const row = read(typed, found, end === 'Enter' && found.length === 1)
    if (row) await take(row, end)
    // Shows what was found, or that nothing was.
    else if (end === 'Enter' && submissions === before && isInside.value && !text.value) {
      entered = typed
      write(typed, true)
    }
    // The user has gone on meanwhile, but what he entered isn't dropped.
    else if (end === 'Enter' || end === 'submit' || submissions !== before) refuse(typed)
  }

  function finish(end: End) {
    const typed = text.value.trim()
    const option = end === 'Enter' || end === 'Tab' ? list.optionFor(typed) : undefined
    const texts = new Set(end === 'submit' ? [typed, ...unread.value] : [typed])
    texts.delete('')
    if (!texts.size) return refuse()
    if (!option && (end === 'Tab' || end === 'leave')) {
      // Only the next submission asks again.
      if (unread.value.includes(typed)) return
      // The user has chosen none of the records.
      if (typed === entered) {
        list.stop()
        return refuse(typed)
      }
    }
    // Several can be chosen from the same list.
    if (!option || !isMultiple()) list.stop()
    unread.value = unread.value.filter(other => !texts.has(other))
    write('')
    for (const each of texts) {
      pending.value++
      waitFor((option ? take(option, end) : lookUp(each, end)).finally(() => pending.value--))
    }
  }

  function type({ target }: Event) {
    const { value, qComposing } = target as HTMLInputElement & { qComposing?: boolean }
    if (qComposing || value === text.value) return
    // Blanks open the list, and mean nothing else.
    const now = value.trim() && value
    if (!now) void nextTick(() => select.value?.updateInputValue('', true))
    list.search(now)
    if (now === text.value) return
    const before = text.value
    unread.value = unread.value.filter(other => other !== before)
    text.value = now
    entered = undefined
    latest++
    isInside.value = true
  }

  function leave() {
    // The user may only have switched to another window.
    if (!select.value || !document.hasFocus()) return
    isInside.value = false
    // The press of "Save" takes the focus away long before its click submits the form.
    const isSubmitting = Boolean((select.value.$el as Element).closest('form')?.querySelector('[type=submit]:active'))
    // QSelect closes its list before it passes what was chosen.
    void nextTick(() => select.value && finish(isSubmitting ? 'submit' : 'leave'))
  }

  const waitFor = useLookups(
    () => {
      submissions++
      finish('submit')
    },
    () => text.value !== '',
  )

  onDeactivated(clear)
  watch(isDisabled, clear)

  return {
    text,
    list: list.choice,
    isUnread: computed(() => unread.value.length > 0),
    isPending: computed(() => pending.value > 0),
    isInside,
    choose,
    clear,
    leave,

    events: {
      // QSelect reads the text at these events too, and ignores one that is still being composed.
      input: type,
      compositionend: type,
      change: type,

      // QSelect empties its input when the field loses the focus, even to another window, and when a phone's list has closed.
      inputValue: (now: string) => void (now !== text.value && nextTick(() => select.value?.updateInputValue(text.value, true))),

      keydown(event: KeyboardEvent) {
        const { key } = event
        if (!text.value || isComposing(event)) return
        if (key === 'Escape') {
          isEscaped = true
          list.stop()
          drop()
          refuse()
        }
        if (key === 'Enter') {
          event.preventDefault()
          isInside.value = true
        }
        if (key === 'Enter' || (key === 'Tab' && !event.shiftKey && !isMultiple())) finish(key)
      },

      // The released key would close what the field stands in, such as a filter.
      keyup(event: KeyboardEvent) {
        if (event.key !== 'Escape') return
        if (isEscaped) event.stopPropagation()
        isEscaped = false
      },
    },
  }
}
