/** Formatting that a message may bring along; anything else in it is dropped, its text stays. */
const allowed = {
  message: ['b', 'strong', 'i', 'em', 'br', 'p', 'ul', 'ol', 'li'],
  document: [
    'b', 'strong', 'i', 'em', 'u', 'br', 'p', 'ul', 'ol', 'li', 'a', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'hr', 'blockquote', 'pre', 'code',
    'table', 'caption', 'thead', 'tbody', 'tfoot', 'tr', 'th', 'td', 'div', 'span', 'sup', 'sub', 'dl', 'dt', 'dd',
  ],
} as const
export type MarkupKind = keyof typeof allowed

/** Makes text from outside the program safe to draw as markup. */
export async function sanitise(text: string, kind: MarkupKind = 'message'): Promise<string> {
  const { default: purifier } = await import('dompurify')
  return purifier.sanitize(text, {
    ALLOWED_TAGS: [...allowed[kind]],
    ALLOWED_ATTR: kind === 'document' ? ['href', 'colspan', 'rowspan'] : [],
    ALLOWED_URI_REGEXP: /^(?:https?|mailto):/i,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
}
