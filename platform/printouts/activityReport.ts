/*
 * Builds the printable report of one maintenance activity in English or Italian. The label tables
 * supply the fixed wording, and the exported function turns the activity, its owner and its item
 * into labelled pairs, tables and signature lines on a paginated layout. That layout keeps a
 * running height, so the order of the calls is the order on paper, and a page break can fall
 * between them. Nothing is rendered until the end: the pages collect drawing functions, the
 * footers are added once the page count is known, and then the PDF is created.
 */
import type { CheckResult, PlannedActivity } from '../../app/modules/maintenance/records.ts'
import type { Priority } from '../../app/requests/records.ts'
import { fullName } from '../../app/core/organisation/fullName.ts'
import type { GroupRecord, ItemRecord, Sent } from '../records.ts'
import type { Language } from '../core/refusal.ts'
import { hour, minute } from '../core/times.ts'
import { box, paper, pdf, text } from './pdf.ts'
import { left, right, paginatedPdf } from './paginatedPdf.ts'

/**
 * The wording of one language. Since the keys are closed unions, a label missing in either
 * language is a type error and can't end up as an empty heading.
 */
interface Words {
  facts: Record<
    | 'title'
    | 'item'
    | 'serial'
    | 'owner'
    | 'activity'
    | 'category'
    | 'priority'
    | 'planned'
    | 'worked'
    | 'plannedBy'
    | 'closedBy'
    | 'people'
    | 'workingTime'
    | 'total'
    | 'checklist'
    | 'result'
    | 'notes'
    | 'questions'
    | 'answer'
    | 'components'
    | 'quantity'
    | 'plans'
    | 'due'
    | 'signature'
    | 'page'
    | 'printed',
    string
  >
  /**
   * Keyed by the record types of the application, so a new result or priority there doesn't
   * compile until it has a label here.
   */
  results: Record<CheckResult, string>
  priorities: Record<Priority, string>
}

const words: Record<Language, Words> = {
  en: {
    facts: {
      title: 'Maintenance report',
      item: 'Item',
      serial: 'Serial number',
      owner: 'Company',
      activity: 'Activity',
      category: 'Category',
      priority: 'Priority',
      planned: 'Planned for',
      worked: 'Carried out',
      plannedBy: 'Planned by',
      closedBy: 'Closed by',
      people: 'Maintenance staff',
      workingTime: 'Working time',
      total: 'Total',
      checklist: 'Checklist',
      result: 'Result',
      notes: 'Notes',
      questions: 'Questions',
      answer: 'Answer',
      components: 'Replaced components',
      quantity: 'Quantity',
      plans: 'Earlier plans',
      due: 'Due',
      signature: 'Signature:',
      page: 'Page',
      printed: 'Printed on',
    },
    results: { SUCCESSFULLY_DONE: 'Done', UNSUCCESSFULLY_DONE: 'Done with error', UNDONE: 'Not done' },
    priorities: { LOW: 'Low', MEDIUM: 'Medium', HIGH: 'High' },
  },
  it: {
    facts: {
      title: 'Rapporto di manutenzione',
      item: 'Item',
      serial: 'Numero di serie',
      owner: 'Azienda',
      activity: 'Attività',
      category: 'Categoria',
      priority: 'Priorità',
      planned: 'Pianificata per',
      worked: 'Eseguita',
      plannedBy: 'Pianificata da',
      closedBy: 'Chiusa da',
      people: 'Manutentori',
      workingTime: 'Tempo di lavoro',
      total: 'Totale',
      checklist: 'Checklist',
      result: 'Esito',
      notes: 'Note',
      questions: 'Domande',
      answer: 'Risposta',
      components: 'Componenti sostituiti',
      quantity: 'Quantità',
      plans: 'Pianificazioni precedenti',
      due: 'Scadenza',
      signature: 'Firma:',
      page: 'Pagina',
      printed: 'Stampato il',
    },
    results: { SUCCESSFULLY_DONE: 'Eseguito', UNSUCCESSFULLY_DONE: 'Eseguito con errore', UNDONE: 'Non eseguito' },
    priorities: { LOW: 'Bassa', MEDIUM: 'Media', HIGH: 'Alta' },
  },
}

/** `2 h 05 min` */
const writeDuration = (duration: number) =>
  `${Math.floor(duration / hour)} h ${String(Math.floor(duration / minute) % 60).padStart(2, '0')} min`

/**
 * What the activity itself doesn't carry. The zone has to be one that Intl knows, since formatting
 * throws a RangeError for an unknown name.
 */
interface Place {
  owner: GroupRecord
  /** Undefined when it was deleted. */
  item: ItemRecord | undefined
  /** The time zone of the dates and times. */
  zone: string
}

/** The report of a maintenance activity as PDF: its plan, results, people and times, as evidence for inspections. */
export function activityReportPdf(activity: Sent<PlannedActivity>, { owner, item, zone }: Place, language: Language) {
  const { facts: word, results, priorities } = words[language]
  // Decides the date format only; the wording comes from the table above. Any language other than
  // Italian gets British dates, so a further language needs a case here too.
  const locale = language === 'it' ? 'it-IT' : 'en-GB'
  const { request, type, wholeDay, checkList, questions, plannings = [] } = activity
  const writeTime = (time: number) => new Date(time).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short', timeZone: zone })

  /** Writes a period or a deadline. With whole days, `end` is the midnight after the last one. */
  function writePeriod(start: number | null | undefined, end: number, inDays = false) {
    // Tests the type and not the truthiness, because 0 is a valid timestamp. Without a start only
    // the deadline is written, with its time of day, whatever `inDays` says.
    if (typeof start !== 'number') return `${word.due}: ${writeTime(end)}`
    const format = new Intl.DateTimeFormat(locale, { dateStyle: 'medium', timeStyle: inDays ? undefined : 'short', timeZone: zone })
    // One millisecond less moves the end from midnight back into the last day. From 5 May 00:00 to
    // 8 May 00:00 prints as 5–7 May; without the subtraction it would include 8 May. A single day
    // collapses to one date.
    return format.formatRange(start, inDays ? end - 1 : end)
  }

  // The flowing content starts at 50 mm. The heading below is drawn at fixed heights that don't
  // move this position, so it has to stay above 50 mm.
  const { pages, draw, pair, table, signatures } = paginatedPdf(50)
  draw(
    text(left, 26, 20, word.title, { bold: true }),
    text(left, 34, 12, `${request.code}  –  ${request.title}`, { grey: 0.3 }),
    box(left, 40, right - left, 0.4, 0.3),
  )

  // The name comes from the activity, so it still prints when the item was deleted. Filtering
  // drops absent parts together with their dash; if nothing remains, the layout prints a single
  // dash.
  pair(
    [word.item, [activity.item?.name ?? '-', item?.code].filter(Boolean).join('  –  ')],
    [word.serial, [item?.serialNumber, item?.producer].filter(Boolean).join('  –  ')],
  )
  pair([word.owner, owner.name], [word.category, request.malfunctionCategory?.description ?? ''])
  // Only an event has a planned start; other types print their planned end as a deadline. The end
  // of the work must be set, which the assertion takes for granted.
  pair(
    [word.planned, writePeriod(type === 'EVENT' ? activity.plannedStartTime : null, activity.plannedEndTime, wholeDay)],
    [word.worked, writePeriod(activity.startTime, activity.endTime!)],
  )
  pair(
    [word.plannedBy, (request.operators ?? []).map(({ user }) => fullName(user)).join(', ')],
    [word.closedBy, request.closureUser ? `${fullName(request.closureUser)}, ${writeTime(request.closureTime!)}` : ''],
  )
  pair([word.priority, priorities[request.priority]])
  if (request.problemDescription) pair([word.activity, request.problemDescription])

  // A missing duration counts as 0, so that the sum below stays a number.
  const staff = (request.maintenanceAssistances ?? []).map(({ user, involvementDuration }) => ({
    name: fullName(user),
    duration: involvementDuration ?? 0,
  }))
  const total = staff.reduce((sum, { duration }) => sum + duration, 0)
  // The total is appended to a copy, which keeps it out of the signatures. It also means that this
  // table is never empty: without staff it shows just a total of 0 h 00 min.
  table(
    [
      { title: word.people, x: 22, width: 130, of: ({ name }) => name },
      { title: word.workingTime, x: 155, of: ({ duration }) => writeDuration(duration) },
    ],
    [...staff, { name: word.total, duration: total }],
  )

  table(
    [
      { title: word.checklist, x: 22, width: 78, of: ({ entry }) => entry },
      { title: word.result, x: 103, width: 34, of: ({ value }) => (value ? results[value] : '-') },
      { title: word.notes, x: 140, of: ({ notes }) => notes ?? '' },
    ],
    checkList,
  )
  table(
    [
      { title: word.questions, x: 22, width: 78, of: ({ entry }) => entry },
      { title: word.answer, x: 103, of: ({ value }) => value ?? '' },
    ],
    questions,
  )
  table(
    [
      { title: word.components, x: 22, width: 130, of: ({ component }) => component?.description ?? '' },
      { title: word.quantity, x: 155, of: ({ quantity }) => String(quantity) },
    ],
    request.replacements ?? [],
  )
  // Leaves out the last planning. With none or one the list is empty, and the table draws nothing,
  // not even its header.
  table([{ title: word.plans, x: 22, of: ({ startTime, endTime }) => writePeriod(startTime, endTime) }], plannings.slice(0, -1))
  // Three is what fits: the lines are 52 mm wide and start at 20, 79 and 138 mm, so the third ends
  // exactly at the right margin of 190 mm.
  signatures(
    word.signature,
    staff.slice(0, 3).map(({ name }) => name),
  )

  const printed = `${word.printed} ${writeTime(Date.now())}`
  // Has to come after all content, because `pages` grows with each page break and its length is
  // final only now. The footer stands at 285 mm, below the 275 mm at which the layout breaks a
  // page.
  pages.forEach((page, index) =>
    page.push(
      text(left, paper.height - 12, 8, `${request.code}  –  ${printed}`, { grey: 0.45 }),
      text(right - 18, paper.height - 12, 8, `${word.page} ${index + 1} / ${pages.length}`, { grey: 0.45 }),
    ),
  )
  return pdf(`${word.title} ${request.code}`, pages)
}
