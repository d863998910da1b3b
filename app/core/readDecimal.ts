/** A number as records and files hold it, with a decimal comma or a point; what is no number gives nothing. */
export const readDecimal = (text: string) =>
  /^\s*[+-]?([0-9]+([.,][0-9]*)?|[.,][0-9]+)\s*$/.test(text) ? Number(text.replace(',', '.')) : null
