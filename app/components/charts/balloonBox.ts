import type { Balloon } from './chart'

function element(tag: string, children: (Node | string)[], color?: string) {
  const made = document.createElement(tag)
  made.append(...children)
  if (color) made.style.background = color
  return made
}

/** Content of a tooltip. Builds DOM elements instead of HTML, since the texts are entered by users. */
export const balloonBox = ({ title, lines = [], values }: Balloon) =>
  element('div', [
    ...(title ? [element('b', [title])] : []),
    ...lines.map(line => element('small', [line])),
    ...values.map(({ text, name, color }) =>
      element('p', [...(color ? [element('i', [], color)] : []), ...(name ? [element('span', [name])] : []), element('b', [text])]),
    ),
  ])

export const balloonText = ({ title, lines = [], values }: Balloon) =>
  [title, ...lines, ...values.map(({ name, text }) => (name ? `${name} ${text}` : text))].filter(Boolean).join(', ')
