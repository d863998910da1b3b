import { type FunctionalComponent, h, type VNodeChild } from 'vue'
import { fill, textOf } from './translationsService'

interface Inputs {
  /** Key of a text with HTML formatting. */
  text: string
  /** Values for placeholders; inserted as plain text, never as HTML. */
  values?: Record<string, string | number>
}

/** Renders one of the program's own texts with its HTML formatting. For texts from outside, use `SafeMarkup`. */
export const RichText: FunctionalComponent<Inputs> = ({ text, values = {} }) => {
  const draw = (node: Node): VNodeChild => node instanceof Element
    ? h(node.localName, [...node.childNodes].map(draw))
    : fill(node.textContent ?? '', values)
  return h('div', [...new DOMParser().parseFromString(textOf(text), 'text/html').body.childNodes].map(draw))
}
RichText.props = ['text', 'values']
