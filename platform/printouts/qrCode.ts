import { encode, renderSVG } from 'uqr'

/** Error correction level M: a code stays readable with up to 15 % damaged. The fixed mask pattern makes encoding twenty times as fast as a search for the best one. */
const options = { ecc: 'M', maskPattern: 0 } as const

/** The modules of a QR code, row by row; true is dark. */
export const qrCode = (text: string) => encode(text, { ...options, border: 0 }).data

export const qrPicture = (text: string) => Buffer.from(renderSVG(text, { ...options, border: 4 }))
