import { started } from '../views/starting'

/** Allowed HTML tags; all others are removed, but their text is kept. */
const allowed = {
  message: ['b', 'strong', 'i', 'em', 'br', 'p', 'ul', 'ol', 'li'],
  document: [
    'b',
    'strong',
    'i',
    'em',
    'u',
    'br',
    'p',
    'ul',
    'ol',
    'li',
    'a',
    'h1',
    'h2',
    'h3',
    'h4',
    'h5',
    'h6',
    'hr',
    'blockquote',
    'pre',
    'code',
    'table',
    'caption',
    'thead',
    'tbody',
    'tfoot',
    'tr',
    'th',
    'td',
    'div',
    'span',
    'sup',
    'sub',
    'dl',
    'dt',
    'dd',
  ],
} as const
export type MarkupKind = keyof typeof allowed

const load = () =>
  import('dompurify').then(
    ({ default: purifier }) => purifier,
    () => undefined,
  )
// Preloaded, because the first message that needs it may be about a lost connection.
void started.then(load)

/** Fallback if the sanitiser can't be loaded: strips all tags. */
function textOnly(markup: string) {
  const { body } = new DOMParser().parseFromString(markup, 'text/html')
  body.querySelectorAll('script, style').forEach(hidden => hidden.remove())
  body.querySelectorAll('br, p, li').forEach(line => line.before(' '))
  const text = document.createElement('p')
  text.textContent = body.textContent
  return text.innerHTML
}

/** Sanitises HTML from outside the program against XSS. */
export async function sanitise(text: string, kind: MarkupKind = 'message'): Promise<string> {
  const purifier = await load()
  return purifier
    ? purifier.sanitize(text, {
        ALLOWED_TAGS: [...allowed[kind]],
        ALLOWED_ATTR: kind === 'document' ? ['href', 'colspan', 'rowspan'] : [],
        ALLOWED_URI_REGEXP: /^(?:https?|mailto):/i,
        ALLOW_DATA_ATTR: false,
        ALLOW_ARIA_ATTR: false,
      })
    : textOnly(text)
}
