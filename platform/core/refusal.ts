import type { ErrorResponse } from '../../app/core/records.ts'

export type Language = 'en' | 'it'

/** A text that the user reads, in both languages of the program. */
export type Message = Record<Language, string>

interface Refusal {
  status: number
  code: number
  /** Without one the program shows a text of its own. */
  message?: Message
  violationReport?: Record<string, Message[]>
  /** Errors in the rows of an imported file. */
  rows?: { number: number; messages: Message[] }[]
}

/** Ends the request with an error response. `violationReport` holds the validation errors by form field, or by `generalMsg` for the whole form. */
export function refuse(status: number, code: number, message: Message, violationReport?: Refusal['violationReport']): never {
  const refusal: Refusal = { status, code, message, violationReport }
  throw Object.assign(new Error(message.en), { refusal })
}

const mostRows = 50
const rowTitle: Message = { en: 'Row', it: 'Riga' }

/** Rejects an imported file with the errors of its rows; the program shows these in place of a message. */
export function refuseRows(rows: NonNullable<Refusal['rows']>): never {
  const refusal: Refusal = { status: 400, code: 2, rows }
  throw Object.assign(new Error('Faulty rows'), { refusal })
}

/** Messages for errors of the web server itself, which occur before a route's handler runs. */
const objections: Partial<Record<number, Message>> = {
  400: { en: 'The server can’t read this request.', it: 'Il server non riesce a leggere la richiesta.' },
  413: { en: 'This is too large to be sent.', it: 'Il contenuto è troppo grande per essere inviato.' },
}

export const refusalOf = (error: Error & { refusal?: Refusal; statusCode?: number }): Refusal =>
  error.refusal ?? { status: error.statusCode ?? 500, code: 1, message: objections[error.statusCode ?? 500] }

export const answerOf = ({ code, message, violationReport, rows }: Refusal, language: Language): ErrorResponse => ({
  code,
  message: message?.[language],
  ...(rows && {
    errorsDetail: Object.fromEntries(
      rows.slice(0, mostRows).map(({ number, messages }) => [`${rowTitle[language]} ${number}`, messages.map(text => text[language])]),
    ),
    limitReached: rows.length > mostRows,
  }),
  violationReport:
    violationReport
    && Object.fromEntries(Object.entries(violationReport).map(([field, messages]) => [field, messages.map(text => text[language])])),
})

export const refuseAsForbidden = () =>
  refuse(403, 30, {
    en: 'You are not allowed to do this.',
    it: 'Non hai i permessi per eseguire questa operazione.',
  })

export const refuseAsMissing = () =>
  refuse(404, 40, {
    en: 'The requested element no longer exists.',
    it: 'L’elemento richiesto non esiste più.',
  })

export const refuseAsUnknown = () =>
  refuse(404, 41, {
    en: 'The server doesn’t know this request.',
    it: 'Il server non conosce questa richiesta.',
  })

/** Ends the request with validation errors, by form field; the message above the fields is the same for all forms. */
export const refuseForm = (report: NonNullable<Refusal['violationReport']>) =>
  refuse(
    400,
    50,
    {
      en: 'Some data is not valid.',
      it: 'Alcuni dati non sono validi.',
    },
    report,
  )

export const notStartable: Message = { en: 'This template can no longer be started.', it: 'Questo template non può più essere avviato.' }
export const requiredField: Message = { en: 'This field is required.', it: 'Campo obbligatorio.' }

/** Escapes HTML. The program renders messages as simple markup, so user input has to be escaped in them. */
export const asText = (written: string) => written.replace(/[&<>]/g, letter => `&#${letter.charCodeAt(0)};`)
