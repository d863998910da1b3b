import { nextTick, shallowRef } from 'vue'
import { followPointer } from '@/components/charts/followPointer'

const steps: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

/** Reorders a list by drag and drop, arrow keys or buttons. The box has one child element for each entry, in the same order. */
export function useReordering<Entry>(list: () => Entry[]) {
  const dragged = shallowRef<Entry>()

  function place(entry: Entry, to: number) {
    const entries = list()
    if (to < 0 || to >= entries.length) return
    entries.splice(entries.indexOf(entry), 1)
    entries.splice(to, 0, entry)
  }

  /** Keeps the focus on the moved entry. */
  async function move(entry: Entry, by: number) {
    const pressed = document.activeElement as HTMLElement | null
    place(entry, list().indexOf(entry) + by)
    await nextTick()
    pressed?.focus()
  }

  function onKey(event: KeyboardEvent, entry: Entry) {
    const by = steps[event.key]
    if (!by) return
    event.preventDefault()
    void move(entry, by)
  }

  /** Call it on `pointerdown` of the box, as the entries themselves are moved in the DOM. */
  function drag(press: PointerEvent, entry: Entry) {
    if (press.button) return
    press.preventDefault()
    const box = press.currentTarget as HTMLElement
    dragged.value = entry
    followPointer(press, {
      move({ clientX, clientY }) {
        const tiles = [...box.children]
        const over = tiles.findIndex(tile => {
          const { left, right, top, bottom } = tile.getBoundingClientRect()
          return clientX > left && clientX < right && clientY > top && clientY < bottom
        })
        if (over < 0 || list()[over] === entry) return
        place(entry, over)
        void nextTick(() => box.children[over]?.scrollIntoView({ block: 'nearest' }))
      },
      drop() {},
      end: () => (dragged.value = undefined),
    })
  }

  return { dragged, move, onKey, drag }
}
