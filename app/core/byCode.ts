/**
 * A table of what is shown for the server's codes. A code that this program doesn't know yet gets what `unknown` makes of it,
 * and a missing one the same for an empty text, so that one odd record doesn't break a whole list.
 */
export const byCode = <Code extends string, Sign>(
  signs: Record<Code, Sign>,
  unknown: (code: string) => Sign,
): Readonly<Record<Code, Sign>> =>
  new Proxy(signs, {
    get: (table, code) => table[code as Code] ?? unknown(['undefined', 'null'].includes(String(code)) ? '' : String(code)),
  })
