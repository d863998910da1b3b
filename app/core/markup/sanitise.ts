import { started } from '../views/starting'

/** Formatting that a message may bring along; anything else in it is dropped, its text stays. */
const allowed = {
  message: ['b', 'strong', 'i', 'em', 'br', 'p', 'ul', 'ol', 'li'],
  document: [
    'b', 'strong', 'i', 'em', 'u', 'br', 'p', 'ul', 'ol', 'li', 'a', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'hr', 'blockquote', 'pre', 'code',
    'table', 'caption', 'thead', 'tbody', 'tfoot', 'tr', 'th', 'td', 'div', 'span', 'sup', 'sub', 'dl', 'dt', 'dd',
  ],
} as const
export type MarkupKind = keyof typeof allowed

const load = () => import('dompurify').then(({ default: purifier }) => purifier, () => undefined)
// The first message that needs it may tell of a lost connection.
void started.then(load)

/** All that can be shown of a markup without the sanitiser. */
function textOnly(markup: string) {
  const { body } = new DOMParser().parseFromString(markup, 'text/html')
  body.querySelectorAll('script, style').forEach(hidden => hidden.remove())
  body.querySelectorAll('br, p, li').forEach(line => line.before(' '))
  const text = document.createElement('p')
  text.textContent = body.textContent
  return text.innerHTML
}

/** Makes text from outside the program safe to draw as markup. */
export async function sanitise(text: string, kind: MarkupKind = 'message'): Promise<string> {
  const purifier = await load()
  return purifier ? purifier.sanitize(text, {
    ALLOWED_TAGS: [...allowed[kind]],
    ALLOWED_ATTR: kind === 'document' ? ['href', 'colspan', 'rowspan'] : [],
    ALLOWED_URI_REGEXP: /^(?:https?|mailto):/i,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  }) : textOnly(text)
}
