/*
 * Builds the printable transport document for a set of goods movements in English or Italian.
 * Labelled pairs name the parties and the transport, a table lists the goods, and signature lines
 * close the document. The shared layout advances down the page with each pair and table, so their
 * order in the code is the order on paper. Dates follow the time zone of the sender.
 */
import type { Movement, Party, TransportDocument } from '../../app/modules/wrh/records.ts'
import type { GroupRecord, Sent } from '../records.ts'
import type { Language } from '../core/refusal.ts'
import { pdf, text } from './pdf.ts'
import { left, paginatedPdf } from './paginatedPdf.ts'

const words = {
  en: {
    title: 'Transport document',
    date: 'Date',
    sender: 'Sender',
    recipient: 'Recipient',
    reason: 'Reason for transport',
    place: 'Place of destination',
    pickUp: 'Pick up',
    by: 'Transport by',
    carrier: 'Carrier',
    notes: 'Notes',
    code: 'Code',
    description: 'Description',
    quantity: 'Quantity',
    signature: 'Signature:',
    vat: 'VAT number',
  },
  it: {
    title: 'Documento di trasporto',
    date: 'Data',
    sender: 'Mittente',
    recipient: 'Destinatario',
    reason: 'Causale del trasporto',
    place: 'Luogo di destinazione',
    pickUp: 'Ritiro',
    by: 'Trasporto a mezzo',
    carrier: 'Vettore',
    notes: 'Note',
    code: 'Codice',
    description: 'Descrizione',
    quantity: 'Quantità',
    signature: 'Firma:',
    vat: 'Partita IVA',
  },
}

/**
 * The fallback applies to the whole choice, so a company without a name gives an empty text.
 */
const nameOf = ({ isCompany, companyName, name, surname }: Sent<Party>) => (isCompany ? companyName : `${name} ${surname}`) ?? ''

/** A delivery note as PDF. */
export function deliveryNotePdf(note: Sent<TransportDocument>, sender: GroupRecord, goods: Sent<Movement>[], language: Language) {
  const word = words[language]
  const locale = language === 'it' ? 'it-IT' : 'en-GB'
  const onDay = (time: number) => new Date(time).toLocaleDateString(locale, { dateStyle: 'long', timeZone: sender.timeZoneId })
  const pickUp = new Date(note.pickUpTimestamp).toLocaleString(locale, {
    dateStyle: 'long',
    timeStyle: 'short',
    timeZone: sender.timeZoneId,
  })

  const { pages, draw, pair, table, signatures } = paginatedPdf(50)
  draw(
    text(left, 28, 20, word.title, { bold: true }),
    text(left, 37, 12, `${note.number}  –  ${word.date}: ${onDay(note.movementTimestamp)}`, { grey: 0.3 }),
  )

  // The first movement alone decides the recipient, so all goods passed in should go to the same
  // one. Without goods the recipient is empty and prints as a dash.
  const [first] = goods
  const recipient = first?.customer ? nameOf(first.customer) : (first?.warehouseDestination?.name ?? '')
  // The line break survives wrapping, which puts the VAT number on a line of its own; without a
  // number only the name remains.
  pair(
    [word.sender, [sender.name, sender.vatNumber && `${word.vat} ${sender.vatNumber}`].filter(Boolean).join('\n')],
    [word.recipient, recipient],
  )
  pair([word.place, note.placeOfDestination], [word.reason, note.reasonForTransport])
  pair(
    [word.pickUp, pickUp],
    [word.by, { CARRIER: word.carrier, SENDER: word.sender, RECIPIENT: word.recipient }[note.transportationProvider]],
  )
  // Skipped when both are empty; if just one is set, the other prints as a dash.
  if (note.carrier || note.notes) pair([word.carrier, note.carrier ?? ''], [word.notes, note.notes ?? ''])

  table(
    [
      { title: word.code, x: 22, of: ({ product }) => product.code },
      {
        title: word.description,
        x: 58,
        width: 100,
        of: ({ product }) => [product.name, product.serialNumber].filter(Boolean).join('  –  '),
      },
      { title: word.quantity, x: 163, of: ({ qty, uom }) => `${qty.toLocaleString(locale)} ${uom}` },
    ],
    goods,
  )
  // Three signatures fill the width between the margins; a fourth would run past the right one.
  signatures(
    word.signature,
    [word.carrier, word.sender, word.recipient].map(who => who.toLowerCase()),
  )
  return pdf(`${word.title} ${note.number}`, pages)
}
