/*
 * Builds the contents of sample files on demand: manuals as PDF, a drawing as SVG, one shared
 * spreadsheet and a short text. `sampleDocument` chooses by kind; for the kinds of manual it takes
 * the steps from `chapters`, lays them out with `manual` and keeps the finished Buffer in
 * `printed`. Drawings and texts are made at once with each call, and the spreadsheet once when the
 * module loads, whereas a PDF waits until somebody reads `data`. The title is both the file name
 * and part of the content, so two manuals with the same kind, language and title share one Buffer.
 */
import { box, pdf, text, wrap } from '../printouts/pdf.ts'
import { spreadsheet } from '../printouts/spreadsheet.ts'
import type { FileRecord } from '../records.ts'
import type { Language } from '../core/refusal.ts'
import { picture } from './portraits.ts'

/** The texts of manuals and instructions, the same for all machines and products. */
const chapters = {
  operating: {
    en: {
      'Before the shift': ['Check the oil level and the coolant.', 'Clean the clamping surfaces and the tool holders.', 'Close the door and release the emergency stop.'],
      'Changing a tool': ['Stop the machine and wait until everything stands still.', 'Turn the holder to the place of the tool.', 'Fasten the tool with 45 Nm.', 'Measure its length and write it into the table.'],
      'When it runs hot': ['Stop after the piece.', 'Watch the coolant: it should flow evenly.', 'If it comes in bursts, the shaft seal of its pump is worn: 40 mm, SL-LIP-40.', 'Let the machine turn for ten minutes and read the temperature again.'],
    },
    it: {
      'Prima del turno': ['Controllare il livello dell’olio e il refrigerante.', 'Pulire le superfici di serraggio e i portautensili.', 'Chiudere la porta e rilasciare l’arresto di emergenza.'],
      'Cambio utensile': ['Fermare la macchina e attendere che tutto sia fermo.', 'Portare il supporto nella posizione dell’utensile.', 'Serrare l’utensile a 45 Nm.', 'Misurare la lunghezza e riportarla in tabella.'],
      'Se si surriscalda': ['Fermare dopo il pezzo.', 'Osservare il refrigerante: deve scorrere in modo uniforme.', 'Se arriva a tratti, la tenuta della pompa è usurata: 40 mm, SL-LIP-40.', 'Far girare la macchina per dieci minuti e rileggere la temperatura.'],
    },
  },
  maintenance: {
    en: {
      'Every day': ['Remove chips and dirt.', 'Listen for sounds that are new.', 'Drain the water from the air filter.'],
      'Every month': ['Grease the guides until clean grease comes out.', 'Check the tension of the belts.', 'Clean the filter of the control cabinet.', 'Try the emergency stop.'],
      'Every year': ['Change the oil and its filter.', 'Measure the geometry and keep the report.', 'Have the electrical protection tested.'],
    },
    it: {
      'Ogni giorno': ['Rimuovere trucioli e sporco.', 'Prestare attenzione a rumori insoliti.', 'Scaricare la condensa dal filtro dell’aria.'],
      'Ogni mese': ['Ingrassare le guide finché esce grasso pulito.', 'Controllare la tensione delle cinghie.', 'Pulire il filtro del quadro elettrico.', 'Provare l’arresto di emergenza.'],
      'Ogni anno': ['Sostituire l’olio e il relativo filtro.', 'Misurare la geometria e conservare il rapporto.', 'Far verificare le protezioni elettriche.'],
    },
  },
  safety: {
    en: { 'What to wear': ['Safety shoes and glasses.', 'No gloves near parts that turn.', 'Ear protection above 80 dB.'], 'In an emergency': ['Press the nearest emergency stop.', 'Call the shift leader.', 'Leave everything as it is.'] },
    it: { 'Cosa indossare': ['Scarpe e occhiali di sicurezza.', 'Niente guanti vicino a parti rotanti.', 'Protezioni per l’udito oltre 80 dB.'], 'In caso di emergenza': ['Premere l’arresto di emergenza più vicino.', 'Chiamare il capoturno.', 'Lasciare tutto com’è.'] },
  },
  work: {
    en: { Preparation: ['Compare the order with the label of the material.', 'Put the gauges beside the machine.'], Work: ['Clamp the part without force.', 'Measure the first piece and have it approved.', 'Measure every tenth piece.'], Packing: ['Oil the finished surfaces.', 'Put paper between the layers.'] },
    it: { Preparazione: ['Confrontare l’ordine con l’etichetta del materiale.', 'Disporre i calibri accanto alla macchina.'], Lavorazione: ['Serrare il pezzo senza forzare.', 'Misurare il primo pezzo e farlo approvare.', 'Misurare un pezzo ogni dieci.'], Imballaggio: ['Oliare le superfici finite.', 'Interporre carta tra gli strati.'] },
  },
} satisfies Record<string, Record<Language, Record<string, string[]>>>
/**
 * Derived from `chapters`, so a new entry there becomes a valid kind of manual without a change
 * here.
 */
type ManualKind = keyof typeof chapters

/**
 * The first page is a cover with the title, and each chapter then fills one page. The cover is
 * page 1, so the chapter at index 0 is headed "1." but carries the page number 2. The three
 * English maintenance chapters therefore give four pages. Steps are 9 units apart: the third one
 * stands at 46 + 2 * 9 = 64. Only the title is wrapped; a step is passed on as a single line, so
 * keep the steps short.
 */
const manual = (title: string, kind: ManualKind, language: Language) => pdf(title, [
  [box(0, 0, 210, 90, 0.3), ...wrap(title, 26, 170).map((line, index) => text(20, 50 + index * 12, 26, line, { bold: true, grey: 1 })), text(20, 80, 12, 'Meccanica Valdorsa', { grey: 1 })],
  ...Object.entries(chapters[kind][language]).map(([chapter, steps], index) => [
    text(20, 30, 18, `${index + 1}. ${chapter}`, { bold: true }),
    ...steps.map((step, line) => text(24, 46 + line * 9, 11, `${line + 1}.  ${step}`)),
    text(186, 285, 9, String(index + 2), { grey: 0.5 }),
  ]),
])

/**
 * The title becomes text inside SVG markup, where these three characters could be read as the
 * start of a tag or an entity. Each one turns into a space: "Shaft & hub" keeps its length and
 * gets three spaces in the middle. Quotes may stay, because the title isn't used in an attribute.
 */
const marked = (title: string) => title.replace(/[&<>]/g, ' ')
/**
 * The shapes, the dimension 240 and the scale are the same in every drawing; only the title in the
 * lower right block differs.
 */
const drawing = (title: string) => picture([
  '<rect width="200" height="200" fill="#fff"/><g fill="none" stroke="#1d3b47" stroke-width="1.5">',
  '<path d="M10 10H190V190H10ZM110 160H190M110 175H190M110 160V190"/><path d="M30 70H60V60H120V70H150V100H120V110H60V100H30Z"/><path d="M20 85H162" stroke-dasharray="8 3 2 3" stroke-width=".8"/>',
  '<circle cx="60" cy="142" r="20"/><circle cx="60" cy="142" r="9"/><path d="M30 54V44H150V54M30 48H150" stroke-width=".8"/></g>',
  `<g font-family="system-ui, sans-serif" fill="#1d3b47"><text x="90" y="42" font-size="7" text-anchor="middle">240</text><text x="114" y="170" font-size="6">${marked(title)}</text><text x="114" y="184" font-size="6">1 : 5</text></g>`,
].join(''))

/**
 * Shared by the files of kind `list`. The quantities 2, 1, 2 and 8 agree with those of `pump` in
 * skus.ts, so change them together.
 */
const checks = spreadsheet('checks', 'XLSX', [['Position', 'Part', 'Quantity', 'Checked'], ['1', 'Bearing 62-25', 2, ''], ['2', 'Lip seal 25', 1, ''], ['3', 'Ring 54', 2, ''], ['4', 'Bolt M8x25', 8, '']])

/** A cache of PDFs: the versions of a document have the same one. */
const printed = new Map<string, Buffer>()

/** A sample file of a kind: PDF, SVG, spreadsheet or text. There are hundreds of PDFs, so each is created only when its `data` is read. */
export function sampleDocument(kind: ManualKind | 'drawing' | 'list' | 'note', title: string, language: Language = 'en'): Pick<FileRecord, 'name' | 'type' | 'data'> {
  if (kind === 'drawing') return { name: `${title}.svg`, type: 'image/svg+xml', data: drawing(title) }
  // The name must follow the spread, or the one that `checks` brings along would win.
  if (kind === 'list') return { ...checks, name: `${title}.xlsx` }
  if (kind === 'note') return { name: `${title}.txt`, type: 'text/plain', data: Buffer.from(`${title}\r\n\r\nN10 G54 G90\r\nN20 M3 S1200\r\nN30 M30\r\n`) }
  // The three other kinds have returned by now, so `kind` is a key of `chapters` here, as `manual`
  // requires.
  return {
    name: `${title}.pdf`, type: 'application/pdf',
    // Copying this object with a spread or `Object.assign` reads the getter and so creates the PDF
    // at once. Pass the object itself along to keep the work deferred.
    get data() {
      // Neither the kind nor the language contains a space, so titles with spaces can't make two
      // different manuals share a key.
      const key = `${kind} ${language} ${title}`
      const data = printed.get(key) ?? manual(title, kind, language)
      // After a hit this stores the same Buffer again, which changes nothing. Readers share that
      // Buffer, so they must not write into it.
      printed.set(key, data)
      return data
    },
  }
}
