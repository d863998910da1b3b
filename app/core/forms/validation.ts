/** Deliberately lenient email validation: some text, an `@`, and a domain with a dot. */
export const isEmail = (text: string) => /^[^\s@]+@[^\s@.]+(?:\.[^\s@.]+)+$/.test(text.trim())
