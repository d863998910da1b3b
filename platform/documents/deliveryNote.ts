import type { Movement, Party, TransportDocument } from '../../app/modules/wrh/records.ts'
import type { GroupRecord, Sent } from '../records.ts'
import type { Language } from '../refusal.ts'
import { box, pdf, text, wrap } from './pdf.ts'

const words = {
  en: {
    title: 'Transport document', date: 'Date', sender: 'Sender', recipient: 'Recipient', reason: 'Reason for transport', place: 'Place of destination',
    pickUp: 'Pick up', by: 'Transport by', carrier: 'Carrier', notes: 'Notes', code: 'Code', description: 'Description', quantity: 'Quantity', signature: 'Signature:', vat: 'VAT number',
  },
  it: {
    title: 'Documento di trasporto', date: 'Data', sender: 'Mittente', recipient: 'Destinatario', reason: 'Causale del trasporto', place: 'Luogo di destinazione',
    pickUp: 'Ritiro', by: 'Trasporto a mezzo', carrier: 'Vettore', notes: 'Note', code: 'Codice', description: 'Descrizione', quantity: 'Quantità', signature: 'Firma:', vat: 'Partita IVA',
  },
}

const left = 20
const right = 190
const middle = 110
const bottom = 275

const nameOf = ({ isCompany, companyName, name, surname }: Sent<Party>) => (isCompany ? companyName : `${name} ${surname}`) ?? ''

/** A delivery note with as many pages as its goods need. */
export function deliveryNotePdf(note: Sent<TransportDocument>, sender: GroupRecord, goods: Sent<Movement>[], language: Language) {
  const word = words[language]
  const locale = language === 'it' ? 'it-IT' : 'en-GB'
  const onDay = (time: number) => new Date(time).toLocaleDateString(locale, { dateStyle: 'long', timeZone: sender.timeZoneId })
  const pickUp = new Date(note.pickUpTimestamp).toLocaleString(locale, { dateStyle: 'long', timeStyle: 'short', timeZone: sender.timeZoneId })

  const pages = [[
    text(left, 28, 20, word.title, { bold: true }),
    text(left, 37, 12, `${note.number}  –  ${word.date}: ${onDay(note.movementTimestamp)}`, { grey: 0.3 }),
  ]]
  let y = 50
  const draw = (...drawn: string[]) => pages.at(-1)!.push(...drawn)

  /** A label with its text below; answers where it ends. */
  function block(x: number, label: string, content: string) {
    const lines = wrap(content || '-', 10, middle - left - 6)
    draw(text(x, y, 8, label, { grey: 0.45 }), ...lines.map((line, index) => text(x, y + 5 + index * 4.5, 10, line)))
    return y + lines.length * 4.5 + 7
  }
  const pair = (...blocks: [label: string, content: string][]) =>
    y = Math.max(...blocks.map(([label, content], index) => block(index ? middle : left, label, content)))

  const [first] = goods
  const recipient = first?.customer ? nameOf(first.customer) : first?.warehouseDestination?.name ?? ''
  pair([word.sender, [sender.name, sender.vatNumber && `${word.vat} ${sender.vatNumber}`].filter(Boolean).join('\n')], [word.recipient, recipient])
  pair([word.place, note.placeOfDestination], [word.reason, note.reasonForTransport])
  pair([word.pickUp, pickUp], [word.by, { CARRIER: word.carrier, SENDER: word.sender, RECIPIENT: word.recipient }[note.transportationProvider]])
  if (note.carrier || note.notes) pair([word.carrier, note.carrier ?? ''], [word.notes, note.notes ?? ''])

  function tableHead() {
    draw(box(left, y - 5, right - left, 8, 0.92), ...Object.entries({ code: 22, description: 58, quantity: 163 }).map(([label, x]) =>
      text(x, y, 9, word[label as 'code'], { bold: true })))
    y += 9
  }
  y += 4
  tableHead()
  for (const { product, qty, uom } of goods) {
    const description = wrap([product.name, product.serialNumber].filter(Boolean).join('  –  '), 9, 100)
    const height = description.length * 4.5 + 2.5
    if (y + height > bottom) {
      pages.push([])
      y = 25
      tableHead()
    }
    draw(
      text(22, y, 9, product.code), ...description.map((line, index) => text(58, y + index * 4.5, 9, line)),
      text(163, y, 9, `${qty.toLocaleString(locale)} ${uom}`), box(left, y + height - 4.5, right - left, 0.15, 0.75),
    )
    y += height
  }

  if (y + 28 > bottom) {
    pages.push([])
    y = 25
  }
  ;[word.carrier, word.sender, word.recipient].forEach((who, index) => {
    const x = left + index * 59
    draw(text(x, y + 10, 8, `${word.signature} ${who.toLowerCase()}`, { grey: 0.45 }), box(x, y + 25, 52, 0.2, 0.3))
  })
  return pdf(`${word.title} ${note.number}`, pages)
}
