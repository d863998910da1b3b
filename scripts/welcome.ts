/*
 * Prints the start message for a server on the given port: its addresses, the shared password, and
 * each demo account with its role.
 */
import { accounts } from '../platform/demo/accounts.ts'
import { password } from '../platform/demo/organisation.ts'
import { addressesAt } from './address.ts'

/** Prints the addresses of the program and the demo accounts. */
export function welcome(port: number) {
  // The longest e-mail address sets the width of the column, so that all roles start at the same
  // position.
  const width = Math.max(...accounts.map(({ email }) => email.length))
  console.log(`
  Vorkanta is ready:  ${addressesAt(port).join('\n                      ')}

  Sign in with one of these e-mail addresses and the password ${password}

${accounts.map(({ email, role }) => `    ${email.padEnd(width)}   ${role}`).join('\n')}

  Two or three minutes from now the spindle of a lathe runs hot. Katarzyna Nowicka is told and can repair it;
  Nicola Vianello works at the lathe, Alessia Marangon has the parts. Open a private window for each further person.

  Ctrl+C stops it.
`)
}
