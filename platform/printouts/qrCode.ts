import { encode, renderSVG } from 'uqr'

/** Up to 15 % of a code may be soiled. To look for the best of all patterns would take twenty times as long. */
const options = { ecc: 'M', maskPattern: 0 } as const

/** Rows of dark and light squares. */
export const qrCode = (text: string) => encode(text, { ...options, border: 0 }).data

export const qrPicture = (text: string) => Buffer.from(renderSVG(text, { ...options, border: 4 }))
