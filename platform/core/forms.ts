import type { Fields } from './fields.ts'
import { refuseForm, requiredField } from './refusal.ts'

/** Validates required fields: ends the request when some are empty, and reports each under its label on the form. */
export function requireFilled(body: Fields, labels: Record<string, string>) {
  const missing = Object.entries(labels).filter(([field]) => !body.text(field).trim())
  if (missing.length) refuseForm(Object.fromEntries(missing.map(([, label]) => [label, [requiredField]])))
}

/** The text of a required field. */
export function filled(body: Fields, field: string, label = field) {
  requireFilled(body, { [field]: label })
  return body.text(field).trim()
}
