import type { ErrorResponse } from '../app/core/records.ts'

export type Language = 'en' | 'it'

/** A text that the user reads, in both languages of the program. */
export type Message = Record<Language, string>

interface Refusal {
  status: number
  code: number
  message: Message
  violationReport?: Record<string, Message[]>
}

/** Ends a request with an error answer. The report names the form's fields, or `generalMsg` for the whole form. */
export function refuse(status: number, code: number, message: Message, violationReport?: Refusal['violationReport']): never {
  const refusal: Refusal = { status, code, message, violationReport }
  throw Object.assign(new Error(message.en), { refusal })
}

export const refusalOf = (error: unknown) =>
  error instanceof Error && 'refusal' in error ? error.refusal as Refusal : undefined

export const answerOf = ({ code, message, violationReport }: Refusal, language: Language): ErrorResponse => ({
  code,
  message: message[language],
  violationReport: violationReport && Object.fromEntries(
    Object.entries(violationReport).map(([field, messages]) => [field, messages.map(text => text[language])])),
})

export const refuseAsForbidden = () => refuse(403, 30, {
  en: 'You are not allowed to do this.',
  it: 'Non hai i permessi per eseguire questa operazione.',
})

export const refuseAsMissing = () => refuse(404, 40, {
  en: 'The requested element no longer exists.',
  it: 'L’elemento richiesto non esiste più.',
})

/** For a form with faults; the message above the fields is the same for all. */
export const refuseForm = (report: NonNullable<Refusal['violationReport']>) => refuse(400, 50, {
  en: 'Some data is not valid.',
  it: 'Alcuni dati non sono validi.',
}, report)

export const requiredField: Message = { en: 'This field is required.', it: 'Campo obbligatorio.' }
