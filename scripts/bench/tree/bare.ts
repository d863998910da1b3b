/*
 * Draws a tree that can be filtered and folded, without a framework. A change of the text or of a
 * fold rebuilds the flat list of rows and then draws; scrolling only draws. Only rows in view
 * become HTML, each placed by its index, while the list has the height of all rows to keep the
 * scroll range right.
 */
import { type BenchItem, store } from './items.ts'

interface Row {
  item: BenchItem
  level: number
}

const rowHeight = 36
const search = document.querySelector('input')!
const box = document.querySelector<HTMLElement>('#box')!
const list = document.querySelector<HTMLElement>('#rows')!
const folded = new Set<number>()
let rows: Row[] = []

/** Adds an item with its children, if one of them contains the text. */
function add(item: BenchItem, level: number, text: string, isBeneathMatch: boolean) {
  const isMatch = isBeneathMatch || item.name.toLowerCase().includes(text)
  // `push` returns the new length, so this is the item's own index.
  const place = rows.push({ item, level }) - 1
  if (!folded.has(item.id)) for (const child of item.children) add(child, level + 1, text, isMatch)
  // Nothing follows the item, so no descendant was kept, and it is removed again. Children of a
  // folded item aren't searched, so a match among them doesn't keep it.
  if (!isMatch && rows.length === place + 1) rows.length = place
}

function draw() {
  // Scrolled by 100 px in a box of 800 px, this gives rows 2 to 24, as `last` is excluded.
  const first = Math.floor(box.scrollTop / rowHeight)
  const last = Math.ceil((box.scrollTop + box.clientHeight) / rowHeight)
  list.innerHTML = rows
    .slice(first, last)
    .map(
      ({ item, level }, index) => `
    <div class="row" role="treeitem" aria-level="${level}" style="top: ${(first + index) * rowHeight}px; left: ${level * 24}px">
      ${item.leaf ? '' : `<button data-id="${item.id}">${folded.has(item.id) ? '›' : '⌄'}</button>`}
      <input type="checkbox"><span>${item.name}</span><small>${item.type}</small>
    </div>`,
    )
    .join('')
}

function show() {
  rows = []
  add(store, 0, search.value.toLowerCase(), false)
  list.style.height = `${rows.length * rowHeight}px`
  draw()
}

search.addEventListener('input', show)
box.addEventListener('scroll', draw)
list.addEventListener('click', ({ target }) => {
  const id = Number((target as HTMLElement).dataset.id)
  // Without a `data-id` this is `NaN`, so clicks beside the fold buttons end here.
  if (!id) return
  if (!folded.delete(id)) folded.add(id)
  show()
})
show()
