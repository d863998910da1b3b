/** Parses a number from a record or file, with a decimal comma or point; null if it isn't a number. */
export const readDecimal = (text: string) =>
  /^\s*[+-]?([0-9]+([.,][0-9]*)?|[.,][0-9]+)\s*$/.test(text) ? Number(text.replace(',', '.')) : null
