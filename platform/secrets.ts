import { createHash } from 'node:crypto'

/** A password that the platform issues: always the same for the same account. */
export const secretOf = (account: string) => createHash('sha256').update(account).digest('base64url').slice(0, 12)
