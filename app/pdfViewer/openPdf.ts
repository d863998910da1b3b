import type { ErrorResponse } from '@/core/records'
import './oldBrowsers'
import { PDFDataRangeTransport } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { ignored } from '@/core/log'
import { fetchWithTimeout } from '@/device/fetchWithTimeout'
import { ServerError } from '@/core/server/server'
import { untilDone } from '@/core/untilDone'

/** Size of the first part in bytes. */
const firstSize = 2 ** 16

async function ask(address: string, range?: string): Promise<Response> {
  try {
    return await fetchWithTimeout(address, { headers: range ? { Range: `bytes=${range}` } : {} })
  } catch (error) {
    ignored(error)
    throw new ServerError(-1)
  }
}
async function bytesOf(response: Response) {
  if (!response.ok) throw new ServerError(response.status)
  return new Uint8Array(await response.arrayBuffer())
}

/** The rest of a file: the parts that the pages shown need. One that is lost is asked for again until it is there. */
class FileParts extends PDFDataRangeTransport {
  #isClosed = false
  readonly #address: () => string
  constructor(length: number, first: Uint8Array, address: () => string) {
    super(length, first)
    this.#address = address
  }
  override requestDataRange(begin: number, end: number) {
    void untilDone(async () => {
      if (this.#isClosed) return
      const part = await bytesOf(await ask(this.#address(), `${begin}-${end - 1}`))
      if (!this.#isClosed) this.onDataRange(begin, part)
    })
  }
  override abort() {
    this.#isClosed = true
  }
}

export type PdfSource = { data: Uint8Array } | { range: PDFDataRangeTransport }

/**
 * A file for the PDF library: in parts, or at once if it is small or the server sends no parts. `current` is the address for whatever
 * is asked for later, when the session of the first one may have ended.
 */
export async function openPdf(address: string, current: () => string): Promise<PdfSource> {
  const response = await ask(address, `0-${firstSize - 1}`)
  // A refusal is final: the link leads nowhere.
  if (!response.ok) throw new ServerError(response.status, (await response.json().catch(ignored)) as ErrorResponse | undefined)
  const length = Number(response.headers.get('Content-Range')?.split('/')[1])
  const data = await bytesOf(response)
  if (response.status !== 206 || length === data.length) return { data }
  // A server of another origin may not let the program know the length.
  return length ? { range: new FileParts(length, data, current) } : { data: await readPdf(address) }
}

export const readPdf = async (address: string) => bytesOf(await ask(address))
