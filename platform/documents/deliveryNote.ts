import type { DeliveryNoteRecord, GroupRecord } from '../records.ts'
import type { Language } from '../refusal.ts'
import { box, pdf, text } from './pdf.ts'

const words = {
  en: { title: 'Transport document', date: 'Date', from: 'Sender', to: 'Recipient', code: 'Code', description: 'Description', quantity: 'Quantity', signature: 'Signature' },
  it: { title: 'Documento di trasporto', date: 'Data', from: 'Mittente', to: 'Destinatario', code: 'Codice', description: 'Descrizione', quantity: 'Quantità', signature: 'Firma' },
}

export function deliveryNotePdf({ number, date, recipient, lines }: DeliveryNoteRecord, sender: GroupRecord, language: Language) {
  const word = words[language]
  const day = new Date(date).toLocaleDateString(language === 'it' ? 'it-IT' : 'en-GB', { dateStyle: 'long' })
  const tableTop = 104
  const rowHeight = 8
  const end = tableTop + 6 + lines.length * rowHeight

  return pdf(`${word.title} ${number}`, [[
    text(20, 28, 20, word.title, { bold: true }),
    text(20, 37, 12, `${number}  –  ${word.date}: ${day}`, { grey: 0.3 }),
    text(20, 54, 9, word.from, { grey: 0.45 }),
    text(20, 61, 12, sender.name, { bold: true }),
    text(20, 67, 10, sender.vatNumber ?? ''),
    text(110, 54, 9, word.to, { grey: 0.45 }),
    ...recipient.map((line, index) => text(110, 61 + index * 6, index ? 10 : 12, line, { bold: index === 0 })),
    box(20, tableTop - 7, 170, 10, 0.92),
    ...[[22, word.code], [60, word.description], [168, word.quantity]].map(([x, label]) => text(Number(x), tableTop, 10, String(label), { bold: true })),
    ...lines.flatMap(({ code, description, quantity }, index) => {
      const y = tableTop + (index + 1) * rowHeight + 2
      return [text(22, y, 10, code), text(60, y, 10, description), text(168, y, 10, quantity.toLocaleString(language)), box(20, y + 2.5, 170, 0.15, 0.75)]
    }),
    text(130, end + 24, 9, word.signature, { grey: 0.45 }),
    box(130, end + 38, 60, 0.2, 0.3),
  ]])
}
