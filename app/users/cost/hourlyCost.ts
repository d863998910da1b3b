/** Whole euro, or up to six decimals behind a point or comma; nothing is as good as no cost. */
export const isHourlyCost = (text: string) => /^([0-9]+([.,][0-9]{1,6})?)?$/.test(text.trim())

export const readHourlyCost = (text: string) => (text.trim() ? Number(text.replace(',', '.')) : null)
