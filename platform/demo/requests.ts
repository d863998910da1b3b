import { userTypes } from '../../app/core/constants.ts'
import { collection } from '../core/collection.ts'
import type { ChatRecord, ComponentRecord, MessageRecord, RequestCategoryRecord, RequestRecord, UserRecord } from '../records.ts'
import { noticeModules, roleSets } from '../requests/requestKinds.ts'
import { randomNumbers } from './randomNumbers.ts'
import { formerTitles, maintenanceStories, productionStories, smallTalk, type Story } from './conversations.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import type { createPlant } from './plant.ts'
import { staffOf } from '../organisation/staff.ts'
import { day, hour, minute } from '../core/times.ts'

const categories = {
  MAINTENANCE: ['Overheating', 'Leak', 'Electrical fault', 'Wear', 'Noise'],
  PRODUCTION: ['Missing material', 'Quality', 'Staff', 'Safety'],
} as const
const components = ['Coolant filter', 'Shaft seal 40 mm', 'Flame sensor', 'Drive belt', 'Proximity switch', 'Hydraulic hose', 'Bearing 6204', 'Fuse 10 A']

const machines = ['Lathe TR-40', 'Lathe TR-60', 'Machining centre MC-5', 'Deburring cell', 'Press PR-12', 'Screwing station', 'Oven', 'Spray booth', 'Compressor 1', 'Chiller']

/** Creates requests for assistance in every status, with their chats. */
export function createRequests({ users }: Organisation, { items }: ReturnType<typeof createPlant>) {
  const now = Date.now()
  const requestCategories = collection<RequestCategoryRecord>(97_001, () => ({ groupId: mainGroupId, module: 'MAINTENANCE', description: '' }),
    Object.entries(categories).flatMap(([module, texts]) => texts.map(description => ({ module: module as keyof typeof categories, description }))))
  const parts = collection<ComponentRecord>(98_001, () => ({ groupId: mainGroupId, description: '' }), components.map(description => ({ description })))

  const chats = collection<ChatRecord>(95_001, () => ({ groupId: mainGroupId, module: 'MAINTENANCE', requestId: 0, itemId: 0 }))
  const messages = collection<MessageRecord>(96_001, () => ({ chatId: 0, userId: 0, timestamp: Date.now(), roleCode: null, content: '', videoChat: null }))
  const requests = collection<RequestRecord>(94_001, id => ({
    groupId: mainGroupId, kind: 'maintenance', code: `RQ-${id - 94_000}`, title: '', problemDescription: '', currentStatus: 'PENDING', priority: 'MEDIUM',
    itemId: 0, productionId: null, activityId: null, categoryId: null, instanceStageId: null, blocking: false, openingTime: now, closureTime: null, automaticOpening: false, archived: false,
    operatorIds: [], assistances: [], chatId: null, solutionStatus: null, solutionDescription: null, closureUserId: null, replacements: [],
  }))

  const holders = staffOf(users, items)

  type Setting = Pick<RequestRecord, 'kind' | 'currentStatus' | 'openingTime'> & Partial<RequestRecord>

  function add({ title, problem, item: name, category, lines }: Story, turn: number, { kind, currentStatus, openingTime, ...rest }: Setting) {
    const item = items.first(entry => entry.name === name)!
    const { operator, helper, leader } = roleSets[kind]
    const pick = (people: UserRecord[]) => people[turn % people.length]!
    const cast = { operator: pick(holders(item, operator)), helper: pick(holders(item, helper)), leader: pick(holders(item, leader)) }
    const speakers = new Set(lines.map(([speaker]) => speaker))

    const module = noticeModules[kind]
    const isTaken = currentStatus !== 'PENDING'
    const request = requests.add({
      kind, title, currentStatus, openingTime, problemDescription: problem, groupId: item.groupId, itemId: item.id,
      categoryId: requestCategories.first(entry => entry.module === module && entry.description === category)?.id ?? null,
      operatorIds: rest.automaticOpening ? [] : [cast.operator.id],
      assistances: isTaken
        ? (['helper', 'leader'] as const).filter(part => part === 'helper' || speakers.has(part)).map(part => ({
            userId: cast[part].id, role: roleSets[kind][part], since: openingTime + 2 * minute, duration: null,
          }))
        : [],
      ...currentStatus === 'CLOSED' && {
        closureTime: openingTime + 3 * hour, closureUserId: cast.helper.id, solutionStatus: turn % 5 ? 'SOLVED' as const : 'UNSOLVED' as const,
        solutionDescription: turn % 5 ? 'Part replaced, runs again.' : 'Runs for now. To be looked at during the next stop.',
      },
      ...rest,
    })
    const chat = chats.add({ module, requestId: request.id, itemId: item.id, groupId: item.groupId })
    request.chatId = chat.id

    let timestamp = openingTime
    for (const [speaker, content, later = 1] of lines) {
      timestamp += later * minute
      messages.add({ chatId: chat.id, userId: cast[speaker].id, roleCode: roleSets[kind][speaker], timestamp, content })
    }
    return { request, cast, chat }
  }

  const [hot, oil, burner, compressor, brine] = maintenanceStories as [Story, Story, Story, Story, Story]
  const [blanks, bores, bench] = productionStories as [Story, Story, Story]

  const running = add(hot, 1, { kind: 'maintenance', currentStatus: 'ACCEPTED', openingTime: now - 2 * hour, priority: 'HIGH' })
  const supply = add(blanks, 0, { kind: 'production', currentStatus: 'ACCEPTED', openingTime: now - hour, priority: 'HIGH' })
  add(compressor, 1, { kind: 'maintenance', currentStatus: 'PENDING', openingTime: now - 12 * minute, priority: 'HIGH' })
  add(brine, 1, { kind: 'maintenance', currentStatus: 'PENDING', openingTime: now - 5 * hour, priority: 'LOW', categoryId: null })
  add({ ...compressor, title: 'Bearing temperature above its limit', problem: 'The limit of 80 °C was passed five times within an hour.', item: 'Chiller' }, 1,
    { kind: 'maintenance', currentStatus: 'PENDING', openingTime: now - 40 * minute, automaticOpening: true })
  const leak = add(oil, 1, { kind: 'maintenance', currentStatus: 'ACCEPTED', openingTime: now - 20 * day })
  add(burner, 2, { kind: 'maintenance', currentStatus: 'CLOSED', openingTime: now - 3 * day, replacements: [{ componentId: parts.first(part => part.description === 'Flame sensor')!.id, quantity: 1 }] })

  add(bench, 1, { kind: 'production', currentStatus: 'PENDING', openingTime: now - 20 * minute })
  add(bores, 0, { kind: 'production', currentStatus: 'CLOSED', openingTime: now - 2 * day })
  add({ ...bores, title: 'Housing doesn’t fit', item: 'Test bench A', problem: 'The new housings are 2 mm too high for the fixture.' }, 1,
    { kind: 'production-order', currentStatus: 'ACCEPTED', openingTime: now - 90 * minute, blocking: true, priority: 'HIGH' })
  add({ ...bench, title: 'Screws of the wrong length', item: 'Screwing station', problem: 'M6×20 in place of M6×25.', category: 'Missing material' }, 0,
    { kind: 'production-order', currentStatus: 'PENDING', openingTime: now - 8 * minute })

  formerTitles.forEach((title, index) => {
    const past = { currentStatus: 'CLOSED' as const, openingTime: now - (index + 4) * 5 * day, archived: index > 8 }
    const priority = (['LOW', 'MEDIUM', 'HIGH'] as const)[index % 3]
    add({ ...burner, title, problem: '', category: 'Wear', item: index % 2 ? 'Lathe TR-42' : 'Loading robot' }, index, { ...past, kind: 'maintenance', priority })
    add({ ...blanks, title, problem: '', category: 'Safety' }, index, { ...past, kind: 'production', priority })
    if (index < 4) add({ ...blanks, title, problem: '', category: 'Safety', item: 'Test bench B' }, index, { ...past, kind: 'production-order', priority })
  })

  // Closed requests of the last year, for the statistics.
  const { below, oneOf } = randomNumbers()
  for (let openingTime = now - 400 * day; openingTime < now - 4 * day; openingTime += (10 + below(36)) * hour) {
    const [accepted, took] = [openingTime + (3 + below(35)) * minute, (30 + below(300)) * minute]
    const { request } = add({ ...burner, title: oneOf(formerTitles), problem: '', category: oneOf(categories.MAINTENANCE), item: oneOf(machines), lines: [] }, below(50), {
      kind: 'maintenance', currentStatus: 'CLOSED', openingTime, closureTime: accepted + took, archived: true, priority: oneOf(['LOW', 'MEDIUM', 'HIGH']),
      replacements: below(3) ? [] : [{ componentId: oneOf([...parts]).id, quantity: 1 + below(2) }],
    })
    for (const entry of request.assistances) entry.since = accepted
  }

  // A very long chat.
  for (let turn = 0; turn < 400; turn++) {
    messages.add({
      chatId: leak.chat.id, timestamp: now - 19 * day + turn * hour, content: smallTalk[turn % smallTalk.length],
      ...turn % 2 ? { userId: leak.cast.helper.id, roleCode: userTypes.MNT_MAINTENANCE_ASSISTANCE } : { userId: leak.cast.operator.id, roleCode: userTypes.MNT_OPERATOR },
    })
  }
  for (const { request: { chatId }, cast } of [running, supply]) {
    const timestamp = now - 20 * minute
    messages.add({
      chatId: chatId!, userId: cast.helper.id, timestamp,
      videoChat: { recipientId: cast.operator.id, status: 'CONCLUDED', endTimestamp: timestamp + 4 * minute + 12_000 },
    })
    messages.add({ chatId: chatId!, userId: cast.operator.id, timestamp: now - 6 * minute, videoChat: { recipientId: cast.helper.id, status: 'DROPPED', endTimestamp: now - 5 * minute } })
  }
  return { requests, requestCategories, components: parts, chats, messages }
}
