import { isEmail } from '@/core/forms/validation'
import { t } from '@/core/texts/translationsService'

/** Validation rule of Quasar: returns true or an error message. */
export type Rule = (text: string) => true | string

const rule =
  (pattern: RegExp, message: string): Rule =>
  text =>
    pattern.test(text) || t(message)

/** An empty text is valid. */
export const emailValidation: Rule[] = [text => !text || isEmail(text) || t('invalid_email')]

/** Requirements for passwords. */
export const passwordValidation: Rule[] = [
  rule(/^.{8,}$/s, 'invalid_password_length'),
  rule(/[0-9]/, 'invalid_password_number'),
  rule(/[A-Z]/, 'invalid_password_upper'),
]

/** Rule for a repeated text. Use `reactive-rules`, so that it is checked again when the first one changes. */
export const inputConfirmation = (first: string, message: string): Rule[] => [text => text === first || t(message)]

/** Whether a text complies with all rules. */
export const passes = (text: string, rules: Rule[]) => rules.every(each => each(text) === true)
