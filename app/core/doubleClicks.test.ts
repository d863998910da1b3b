import { expect, test, vi } from 'vitest'
import { guardDoubleClicks } from './doubleClicks'

test.each([
  ['a double click', 'mouse', [1, 2], 0, 1],
  ['a triple click', 'mouse', [1, 2, 3], 0, 1],
  ['two clicks', 'mouse', [1, 1], 0, 2],
  ['a click on one that was disabled during earlier ones', 'mouse', [1, 3], 60, 2],
  ['two taps in one place', 'touch', [1, 1], 10, 1],
  ['taps in two places', 'touch', [1, 1], 60, 2],
])('%s on a bin', (_, pointerType, details, distance, removed) => {
  const stop = guardDoubleClicks()
  const list = document.createElement('ul')
  document.body.append(list)
  for (const name of ['first', 'second', 'third', 'fourth']) {
    const bin = document.createElement('button')
    bin.textContent = name
    bin.addEventListener('click', () => bin.remove())
    list.append(bin)
  }
  details.forEach((detail, index) => {
    const bin = list.firstElementChild!
    const clientX = index * distance
    bin.dispatchEvent(new PointerEvent('pointerdown', { pointerType, clientX, bubbles: true }))
    bin.dispatchEvent(new MouseEvent('click', { detail, clientX, bubbles: true, cancelable: true }))
  })
  expect(list.children).toHaveLength(4 - removed)
  list.remove()
  stop()
})

test('a form is submitted once by a double click, and again by the next press', () => {
  const stop = guardDoubleClicks()
  document.body.innerHTML = '<form><button type="submit">Save</button></form>'
  const onSubmit = vi.fn((event: Event) => event.preventDefault())
  document.querySelector('form')!.addEventListener('submit', onSubmit)
  const button = document.querySelector('button')!
  for (const detail of [1, 2, 1]) {
    button.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse', bubbles: true }))
    button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true, cancelable: true }))
  }
  expect(onSubmit).toHaveBeenCalledTimes(2)
  stop()
})

test('a mouse can drag what lies beside the last click', () => {
  const stop = guardDoubleClicks()
  document.body.innerHTML = '<button>Stop</button><button>Handle</button>'
  const [last, handle] = document.querySelectorAll('button')
  const onDrag = vi.fn()
  handle!.addEventListener('pointerdown', onDrag)
  last!.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }))
  handle!.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse', clientX: 10, bubbles: true }))
  expect(onDrag).toHaveBeenCalledOnce()
  stop()
})
