import type { Fields } from './fields.ts'
import { refuseForm, requiredField } from './refusal.ts'

/** Ends the request unless all these fields are filled; each is reported under the label that it has on the form. */
export function requireFilled(body: Fields, labels: Record<string, string>) {
  const missing = Object.entries(labels).filter(([field]) => !body.text(field).trim())
  if (missing.length) refuseForm(Object.fromEntries(missing.map(([, label]) => [label, [requiredField]])))
}

/** The text of a field that must be filled. */
export function filled(body: Fields, field: string, label = field) {
  requireFilled(body, { [field]: label })
  return body.text(field).trim()
}
