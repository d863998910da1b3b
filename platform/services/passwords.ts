import type { Fields } from '../core/fields.ts'
import { refuseForm } from '../core/refusal.ts'

/** Reads a new password: both fields must be equal, and the password strong enough. */
export function newPassword(body: Fields) {
  const password = body.text('password')
  if (password.length < 8 || !/[A-Z]/.test(password) || !/\d/.test(password)) {
    refuseForm({
      generalMsg: [
        {
          en: 'The password must be at least 8 characters long, including an upper-case letter and a digit.',
          it: 'La password deve essere lunga almeno 8 caratteri, includendo almeno una lettera maiuscola e un numero.',
        },
      ],
    })
  }
  if (password !== body.text('passwordConfirmation')) {
    refuseForm({ generalMsg: [{ en: 'The two passwords differ.', it: 'Le due password sono diverse.' }] })
  }
  return password
}
