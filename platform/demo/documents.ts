/*
 * Fills three new collections with documents, their versions and their tags, and adds the files of
 * the versions to a collection that it is given. Tables of kinds say which documents a machine, a
 * line, a product or an order gets; loops pair each kind with a subject and pass both to one inner
 * function, which creates the versions first and then the document that lists their ids. Users,
 * items, products and orders must therefore exist beforehand, since documents refer to them by id.
 * Random draws decide on readers, expiry, earlier versions and drafts.
 */
import { itemTypes, userTypes } from '../../app/core/constants.ts'
import { type Collection, collection } from '../core/collection.ts'
import type {
  DocumentRecord, DocumentVersionRecord, FileRecord, ItemRecord, OrderRecord, OrderTemplateRecord, ProductionRecord, SkuRecord, SubTemplateRecord, TagRecord, UserRecord,
} from '../records.ts'
import type { Language } from '../core/refusal.ts'
import { tagOf } from '../organisation/tags.ts'
import { day } from '../core/times.ts'
import { randomNumbers } from './randomNumbers.ts'
import { mainGroupId } from './groups.ts'
import { sampleDocument } from './sampleDocuments.ts'

interface Kind {
  content: Parameters<typeof sampleDocument>[0]
  /**
   * The order of the languages counts: drawings and lists get a file only in the first one. A
   * language that is left out gets neither a name nor a file, as with the wiring diagram, which
   * has only an Italian name.
   */
  name: Partial<Record<Language, string>>
  tag: string
  /** Validity in days, after which there is a new version. */
  lasts?: number
}
const ofMachines: Kind[] = [
  { content: 'operating', name: { en: 'operating manual', it: 'manuale d’uso' }, tag: 'Manual' },
  { content: 'maintenance', name: { en: 'maintenance plan', it: 'piano di manutenzione' }, tag: 'Maintenance', lasts: 365 },
  { content: 'safety', name: { en: 'safety sheet', it: 'scheda di sicurezza' }, tag: 'Safety', lasts: 730 },
  { content: 'drawing', name: { it: 'schema elettrico' }, tag: 'Electrical' },
  { content: 'list', name: { en: 'spare parts', it: 'ricambi' }, tag: 'Maintenance' },
  { content: 'note', name: { en: 'parameters of the control' }, tag: 'Electrical' },
]
const ofLines: Kind[] = [
  { content: 'operating', name: { en: 'starting and stopping', it: 'avvio e arresto' }, tag: 'Manual' },
  { content: 'safety', name: { en: 'emergency plan', it: 'piano di emergenza' }, tag: 'Safety', lasts: 365 },
  { content: 'maintenance', name: { en: 'cleaning plan', it: 'piano di pulizia' }, tag: 'Maintenance' },
  { content: 'drawing', name: { en: 'layout', it: 'disposizione' }, tag: 'Drawing' },
]
/** The last two are also for the lines that make the product. */
const ofProducts: Kind[] = [
  { content: 'drawing', name: { en: 'drawing', it: 'disegno' }, tag: 'Drawing' },
  { content: 'note', name: { en: 'packing' }, tag: 'Logistics' },
  { content: 'work', name: { en: 'work instruction', it: 'istruzione di lavoro' }, tag: 'Manual' },
  { content: 'list', name: { en: 'inspection plan', it: 'piano di controllo' }, tag: 'Quality', lasts: 365 },
]

/** For orders and their templates. */
const ofOrders = {
  whole: { content: 'list', name: { en: 'delivery list', it: 'distinta di consegna' }, tag: 'Logistics' },
  part: { content: 'drawing', name: { en: 'assembly drawing', it: 'disegno d’assieme' }, tag: 'Drawing' },
  stage: { content: 'work', name: { en: 'work instruction', it: 'istruzione di lavoro' }, tag: 'Manual' },
} satisfies Record<string, Kind>

/**
 * Only `documentFiles` gains entries here; the other collections are just read.
 */
interface Surroundings {
  users: Collection<UserRecord>
  items: Collection<ItemRecord>
  tags: Collection<TagRecord>
  skus: Collection<SkuRecord>
  documentFiles: Collection<FileRecord>
  productions: Collection<ProductionRecord>
  subTemplates: Collection<SubTemplateRecord>
  orderTemplates: Collection<OrderTemplateRecord>
  orders: Collection<OrderRecord>
}

/** Creates documents for machines, lines, products and orders, with earlier versions and drafts. */
export function createDocuments({ users, items, tags, skus, documentFiles, productions, subTemplates, orderTemplates, orders }: Surroundings) {
  const { below, some } = randomNumbers()
  const documentTags = collection<TagRecord>(51_001, () => ({ groupId: mainGroupId, description: '' }))
  // The defaults come from a function, so each call builds new arrays instead of handing out one
  // that several records would share.
  const documentVersions = collection<DocumentVersionRecord>(52_001, () => ({ versionName: '', expirationTime: null, hidden: false, files: [] }))
  const documents = collection<DocumentRecord>(53_001, () => ({
    groupId: mainGroupId, moduleCode: 'DCTX', ownerId: null, name: {}, tagIds: [], itemIds: [], skuIds: [], userIds: [], hidden: false, versionIds: [], defaultVersionId: null,
  }))
  const allReaders = users.where(user => user.groupId === mainGroupId && user.roles.includes(userTypes.DCTX_CONSUMER))
  /** Maintenance assistants can read all documents of machines. */
  const repairers = allReaders.filter(({ roles }) => roles.includes(userTypes.MNT_MAINTENANCE_ASSISTANCE)).map(({ id }) => id)
  // Leaves out the maintenance assistants. Documents of machines name all of them as readers in
  // addition to a random choice from this list, and without the filter a person could be listed
  // twice.
  const readers = allReaders.map(({ id }) => id).filter(id => !repairers.includes(id))
  const thisYear = new Date().getFullYear()
  // The last millisecond of that day in local time, as a number, because `setHours` returns the
  // timestamp.
  const endOf = (time: number) => new Date(time).setHours(23, 59, 59, 999)

  /** Stores a file and keeps its `data` as a getter. Passing the file to `add` would call the getter and create the file at once. */
  const store = (file: ReturnType<typeof sampleDocument>) => Object.defineProperties(documentFiles.add({}), Object.getOwnPropertyDescriptors(file)).id

  function write({ content: kind, name: kindNames, tag, lasts }: Kind, subject: string, about: Partial<DocumentRecord>) {
    const names = Object.entries(kindNames).map(([language, name]) => [language as Language, `${subject}: ${name}`] as const)
    // Creates one version with its files and returns its id. A drawing or a list has a single file
    // even if it has names in two languages, and a drawing is not tied to any language. The values
    // in `rest` come after the version name and would replace it.
    const version = (year: number, rest: Partial<DocumentVersionRecord> = {}) => documentVersions.add({
      versionName: String(year), ...rest,
      files: (kind === 'drawing' || kind === 'list' ? names.slice(0, 1) : names).map(([language, name]) => ({
        id: store(sampleDocument(kind, name.replace(': ', ' - '), language)),
        languageIds: kind === 'drawing' ? [] : [language],
      })),
    }).id

    // The random number of days is moved back by an eighth of the validity, so that some current
    // versions have already run out. With 365 days, a draw of 0 gives 45.6 days ago and a draw of
    // 100 gives 54.4 days ahead.
    const current = version(thisYear, { expirationTime: lasts ? endOf(Date.now() + (below(lasts) - lasts / 8) * day) : null })
    // Each earlier version ran out one period before the one that followed it: with 365 days, the
    // first 30 days ago and the second 395 days ago.
    const earlier = Array.from({ length: below(3) }, (_, index) => version(thisYear - 1 - index, { expirationTime: lasts ? endOf(Date.now() - (index * lasts + 30) * day) : null }))
    // A draw of 0 adds a hidden version named after next year.
    const drafts = below(9) ? [] : [version(thisYear + 1, { hidden: true })]
    // The ids run from the newest version to the oldest, while the default is the current one even
    // if a draft stands before it. Readers given in `about` are added to the random ones, not
    // replaced by them.
    documents.add({
      ...about, name: Object.fromEntries(names), tagIds: [tagOf(documentTags, mainGroupId, tag).id], hidden: !below(25),
      userIds: [...some(readers, below(readers.length + 1)), ...about.userIds ?? []], versionIds: [...drafts, current, ...earlier], defaultVersionId: current,
    })
  }

  const machineTag = tags.first(tag => tag.description === 'Machine')!.id
  for (const { id, name } of items.where(item => item.groupId === mainGroupId && item.tagIds.includes(machineTag))) {
    for (const kind of ofMachines) write(kind, name, { itemIds: [id], skuIds: [], userIds: repairers })
  }
  for (const { id, name } of items.where(item => item.groupId === mainGroupId && item.type === itemTypes.line)) {
    for (const kind of ofLines) write(kind, name, { itemIds: [id], skuIds: [] })
  }
  for (const { id, code, lines } of skus) {
    // The drawing and the packing note, at index 0 and 1, belong to the product alone; the work
    // instruction and the inspection plan are linked to its lines too.
    ofProducts.forEach((kind, index) => write(kind, code, { itemIds: index < 2 ? [] : lines.map(({ lineId }) => lineId), skuIds: [id] }))
  }
  // Writes three documents, owned by the order or template itself, by the given part and by the
  // last stage of that part. The part must have at least one stage.
  function attach(subject: string, owner: { id: number }, part: SubTemplateRecord | ProductionRecord) {
    const stage = part.stages.at(-1)!
    write(ofOrders.whole, subject, { moduleCode: 'PRD', ownerId: owner.id })
    write(ofOrders.part, `${subject}, ${part.name}`, { moduleCode: 'PRD', ownerId: part.id })
    write(ofOrders.stage, `${subject}, ${stage.name}`, { moduleCode: 'PRD', ownerId: stage.id })
  }
  for (const template of [...orderTemplates].slice(0, 4)) {
    attach(template.name, template, subTemplates.get(template.subTemplateIds[0]))
    // Takes the first order from this template that has not ended. If there is none, only the
    // template gets documents.
    const order = orders.first(({ templateId, endTime }) => templateId === template.id && endTime === null)
    if (order) attach(order.processOrder, order, productions.get(order.subProductionIds[0]))
  }
  return { documents, documentVersions, documentTags }
}
