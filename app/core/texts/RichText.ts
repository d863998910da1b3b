import { type FunctionalComponent, h, type VNodeChild } from 'vue'
import { fill, textOf } from './translationsService'

interface Inputs {
  /** Key of a text that has formatting of its own. */
  text: string
  /** What is put into the text stays text, whatever it holds. */
  values?: Record<string, string | number>
}

/** Draws one of the program's own texts with its formatting. Texts from outside belong into `SafeMarkup`. */
export const RichText: FunctionalComponent<Inputs> = ({ text, values = {} }) => {
  const draw = (node: Node): VNodeChild => node instanceof Element
    ? h(node.localName, [...node.childNodes].map(draw))
    : fill(node.textContent ?? '', values)
  return h('div', [...new DOMParser().parseFromString(textOf(text), 'text/html').body.childNodes].map(draw))
}
RichText.props = ['text', 'values']
