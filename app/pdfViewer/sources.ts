import type { DeliveryNoteId, FileId } from '@/core/ids'
import { getDdtUrlById, getFileUrlById } from '@/core/files'

export interface PdfQuery {
  pdfId?: string
  deliveryNoteId?: string
  token?: string
  langId?: string
}

/** The files that a page address names; one that lacks a part of its own names none. */
export function sourcesOf({ pdfId, deliveryNoteId, token, langId }: PdfQuery): string[] {
  if (!token) return []
  const document = pdfId ? getFileUrlById(pdfId as unknown as FileId, token) : ''
  const deliveryNote = deliveryNoteId && langId ? getDdtUrlById(deliveryNoteId as unknown as DeliveryNoteId, token, langId) : ''
  return [document, deliveryNote].filter(address => address !== '')
}
