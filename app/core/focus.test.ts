import { afterEach, beforeEach, expect, it } from 'vitest'
import { keepFocus } from './focus'

let stop = () => {}
beforeEach(() => {
  document.body.innerHTML = `
    <main><ul>
      <li id="a"><a href="#a">Ann</a><button>Edit</button></li>
      <li id="b"><a href="#b">Ben</a><button>Edit</button></li>
      <li id="c"><a href="#c">Carl</a><button>Edit</button></li>
    </ul><input></main>`
  stop = keepFocus()
})
afterEach(() => stop())

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!
const removeRows = (...ids: string[]) => ids.forEach(id => find(`#${id}`).remove())

it.each<[string, () => void, string]>([
  ['a row', () => removeRows('b'), '#c button'],
  ['the last row', () => removeRows('b', 'c'), '#a button'],
  [
    'a row whose neighbour has more to press',
    () => {
      find('#c a').insertAdjacentHTML('afterend', '<button>List of values</button>')
      find('#c button:last-child').id = 'edit'
      document.querySelectorAll('#b button, #edit').forEach((button, index) => button.setAttribute('aria-label', `Edit: ${index}`))
      removeRows('b')
    },
    '#edit',
  ],
  ['all rows', () => removeRows('a', 'b', 'c'), 'ul'],
  ['the whole list', () => find('ul').remove(), 'main'],
  [
    'what somebody has left',
    () => {
      find('input').focus()
      removeRows('b')
    },
    'input',
  ],
])('goes on when %s has gone', async (_, remove, next) => {
  find('#b button').focus()
  remove()
  await expect.poll(() => document.activeElement).toBe(find(next))
})
