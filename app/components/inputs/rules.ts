import { isEmail } from '@/core/forms/validation'
import { t } from '@/core/texts/translationsService'

/** A rule as text fields take it: true, or what is wrong with the text. */
export type Rule = (text: string) => true | string

const rule =
  (pattern: RegExp, message: string): Rule =>
  text =>
    pattern.test(text) || t(message)

/** Nothing is no wrong address. */
export const emailValidation: Rule[] = [text => !text || isEmail(text) || t('invalid_email')]

/** What a password must have. */
export const passwordValidation: Rule[] = [
  rule(/^.{8,}$/s, 'invalid_password_length'),
  rule(/[0-9]/, 'invalid_password_number'),
  rule(/[A-Z]/, 'invalid_password_upper'),
]

/** A text typed a second time; with `reactive-rules` the field follows when the first one is corrected. */
export const inputConfirmation = (first: string, message: string): Rule[] => [text => text === first || t(message)]

/** Whether a form with this text can be sent. */
export const passes = (text: string, rules: Rule[]) => rules.every(each => each(text) === true)
