import type { DeliveryNoteId, FileId } from '@/core/ids'
import { getDdtUrlById, getFileUrlById } from '@/core/files'
import { ignored } from '@/core/log'

export interface PdfQuery {
  pdfId?: string
  deliveryNoteId?: string
  token?: string
  langId?: string
}

/** The file that a page address names; one that lacks a part of its own, or leads elsewhere by it, names none. */
export function sourceOf({ pdfId, deliveryNoteId, token, langId }: PdfQuery): string {
  if (!token) return ''
  try {
    return pdfId
      ? getFileUrlById(pdfId as unknown as FileId, token)
      : deliveryNoteId && langId
        ? getDdtUrlById(deliveryNoteId as unknown as DeliveryNoteId, token, langId)
        : ''
  } catch (error) {
    ignored(error)
    return ''
  }
}
