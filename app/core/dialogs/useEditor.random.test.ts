import { beforeAll, expect, it, vi } from 'vitest'
import { toRaw } from 'vue'
import { ServerError } from '../server/server'
import { loadTexts, startTexts } from '../texts/translationsService'
import { type Editor, useEditor } from './useEditor'

/*
 * Two people edit one record at random, while saves, responses and look-ups are lost, and forms are closed half-typed. In the end the
 * server has to hold what the form shows, nobody wipes out what he has never seen, and nobody is told of a clash that isn't one. A
 * failure names the seed that repeats it.
 */

beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

type Name = 'ann' | 'ben'
interface Stage {
  id?: number
  name: string
  type: string
  hints: string
  /** Never edited. */
  code: string
  colour: string
  sequenceOrderNumber: number
  checks: { id?: number; entry: string }[]
}
/** A record with a list of every kind. */
interface Plan {
  title: string
  /** Both write the same here. */
  family: { id: number | null; description: string } | null
  status: string
  fields: Record<Name, string>
  /** Depend on each other. */
  since: string
  until: string
  /** With an item that is chosen, and a speed that belongs to the choice. */
  sensors: {
    id?: number
    name: Name | 'spare'
    sequenceOrderNumber: number
    item: { id: number; name: string; area?: string; speed: number } | null
  }[]
  stages: Stage[]
  versions: { id?: number; name: string; defaultVersion: boolean }[]
  tags: { id: number | null; description: string }[]
  users: { id: number; surname: string; email?: string }[]
  operators: { user: { id: number; surname: string; email?: string }; time: number }[]
  userAssociations: { user: { id: number }; roles: { role: { id: number }; editable: boolean }[] }[]
  ipcList: { number: number; properties: { id: number; value: string }[] }[]
  /** Nobody edits them. */
  phoneNumbers: { number: string; preferred: boolean }[]
  emails: { address: string; type: string; notes: string; preferred: boolean }[]
  images: string[]
  /** By what they mark. */
  markers: Record<string, { id: string; lat: number }>
  /** Nothing tells them apart. */
  files: { name: string; notes?: string; url?: string }[]
  /** Two can be of the same kind. */
  replacements: { component: { description: string }; quantity: number }[]
}

/** Random numbers below a limit, the same for each seed. */
function randomFrom(seed: number) {
  return (limit: number) => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) % limit
  }
}

const control = (number: number) => ({ number, properties: [{ id: number * 10, value: '' }] })
/** The places of sensors in their hub: where one is taken out, a gap stays. */
const places = { ann: 1, spare: 2, ben: 3 }
/** Older data: only one should be preferred. */
const phoneNumbers = ['1', '2'].map(number => ({ number, preferred: true }))
const isHalf = (plan: Plan) => Object.values(plan.fields).some(text => text.endsWith('@'))

/** Gives ids to new entries and words, and shortens chosen records, like the platform. */
function planServer() {
  let latest = 100
  const words: string[] = []
  const deleted = new Set<string>()
  const withId = <Entry extends { id?: number }>(entry: Entry) => ({ ...entry, id: entry.id ?? ++latest })
  /** The word as it was written first. */
  function known(word: string) {
    const found = words.findIndex(other => other.toLowerCase() === word.toLowerCase())
    const id = found < 0 ? words.push(word) : found + 1
    return { id, description: words[id - 1]! }
  }
  const stage = (id: number, owner: Name): Stage => ({
    id,
    name: `${owner} ${id}`,
    type: 'PIECES',
    hints: '',
    code: `${id}`,
    colour: `${id}`,
    sequenceOrderNumber: id,
    checks: [],
  })
  const server = {
    plan: {
      title: 'Plan',
      family: null,
      status: 'OPEN',
      fields: { ann: '', ben: '' },
      since: '',
      until: '',
      sensors: [
        { id: 1, name: 'ann', sequenceOrderNumber: 1, item: { id: 1, name: 'Press', speed: 1 } },
        { id: 3, name: 'spare', sequenceOrderNumber: 2, item: null },
        { id: 2, name: 'ben', sequenceOrderNumber: 3, item: { id: 2, name: 'Press', speed: 2 } },
      ],
      stages: [stage(1, 'ann'), stage(2, 'ben'), stage(3, 'ann'), stage(4, 'ben')],
      versions: ['First', 'Second', 'Third'].map((name, index) => ({ id: index + 1, name, defaultVersion: !index })),
      tags: [],
      users: [1, 2, 3].map(id => ({ id, surname: `${id}` })),
      operators: [1, 2].map(id => ({ user: { id, surname: `${id}` }, time: 0 })),
      userAssociations: [1, 2].map(id => ({ user: { id }, roles: [] })),
      ipcList: [control(1), control(2)],
      phoneNumbers,
      emails: [],
      images: [],
      markers: {},
      files: [],
      replacements: [],
    } as Plan,
    read: () => structuredClone(server.plan),
    store(sent: Plan) {
      const plan = JSON.parse(JSON.stringify(sent)) as Plan
      expect(isHalf(plan)).toBe(false)
      plan.stages.forEach((stage, index) => (stage.sequenceOrderNumber = index + 1))
      expect(plan.versions.filter(entry => entry.defaultVersion)).toHaveLength(plan.versions.length && 1)
      expect(plan.emails.filter(entry => entry.preferred).length).toBeLessThan(2)
      for (const { code } of server.plan.stages) if (plan.stages.every(stage => stage.code !== code)) deleted.add(code)
      // Nothing is saved twice; but two people may bring back what a third one has deleted.
      const once = plan.stages.filter(({ code }) => !deleted.has(code))
      for (const texts of [once.map(({ name }) => name), once.map(({ code }) => code)]) expect(new Set(texts).size).toBe(texts.length)
      for (const sensor of plan.sensors) {
        expect(sensor.sequenceOrderNumber).toBe(sensor.id && places[sensor.name])
        sensor.sequenceOrderNumber = places[sensor.name]
      }
      expect(plan.phoneNumbers).toEqual(phoneNumbers)
      const stages = server.plan.stages.map(({ id }) => id)
      expect(plan.stages.filter(({ id }) => id !== undefined && !stages.includes(id))).toEqual([])
      for (const { item } of plan.sensors) delete item?.area
      for (const user of [...plan.users, ...plan.operators.map(({ user }) => user)]) delete user.email
      server.plan = {
        ...plan,
        stages: plan.stages.map(entry => ({ ...withId(entry), checks: entry.checks.map(withId) })),
        sensors: plan.sensors.map(withId),
        versions: plan.versions.map(withId),
        tags: plan.tags.map(({ description }) => ({ ...known(description), used: true })).reverse(),
        family: plan.family && known(plan.family.description),
        files: plan.files.map(file => ({ ...file, url: `/files/${file.name}` })),
      }
    },
  }
  return server
}

/** What both the form and the server show of a plan. */
const shownOf = ({ stages, versions, tags, users, operators, sensors, files, family, ...plan }: Plan) => ({
  ...(JSON.parse(JSON.stringify(plan)) as typeof plan),
  sensors: sensors.map(({ name, item }) => [name, item && [item.id, item.speed]]),
  stages: stages.map(({ name, hints, checks }) => [name, hints, checks.map(({ entry }) => entry)]),
  versions: versions.map(({ name, defaultVersion }) => [name, defaultVersion]),
  tags: tags.map(({ description }) => description.toLowerCase()).sort(),
  files: files.map(({ name, notes }) => [name, notes]),
  family: family?.description,
  users: users.map(({ id }) => id),
  operators: operators.map(({ user, time }) => [user.id, time]),
})

/** All that somebody has written in a plan. */
const textsIn = (plan: Plan) => JSON.stringify(plan).match(/(?:ann|ben) \d+/g) ?? []

type Mode = 'one alone' | 'two on different parts' | 'two on the same parts'

async function run(seed: number, mode: Mode, log: (line: string) => void) {
  const random = randomFrom(seed)
  const chance = (percent: number) => random(100) < percent
  const pick = <Entry>(list: readonly Entry[]): Entry | undefined => list[random(list.length || 1)]
  const names: Name[] = mode === 'one alone' ? ['ann'] : ['ann', 'ben']
  const isApart = mode === 'two on different parts'
  const server = planServer()
  let latest = 100
  /** Each run has a few kinds of edits that stand together below, so that these often meet; half of the runs edit stages. */
  const firstKind = chance(50) ? 8 + random(4) : random(54)
  /** Both dates, as somebody has seen them together. */
  const periods = new Set([','])
  /** What has gone wrong during a save: one lost response is made good at once. */
  let faults = 0
  /** Whether others have saved during this save: what is gone then may never have arrived, so the user has to try again. */
  let isVisited: boolean
  /** Who was told of a clash and keeps his own may have more details of a chosen record than the server, and has to try again too. */
  const told = new Set<Editor<Plan>>()
  /** Whether the last request of this save has failed. */
  let isLost = false
  const editors: Partial<Record<Name, Editor<Plan>>> = {}
  /** Whether others have stored nothing since somebody has read the plan. */
  const isCurrent = { ann: true, ben: true }
  /** What each of them has written, or had on the screen. */
  const seen = { ann: new Set<string>(), ben: new Set<string>() }
  const see = (name: Name, plan: Plan) => textsIn(toRaw(plan)).forEach(text => seen[name].add(text))

  /** The part of a plan that nobody else changes. */
  function ownPart(name: Name, plan: Plan) {
    const shown = shownOf(toRaw(plan))
    if (mode === 'one alone') return { ...shown, ipcList: shown.ipcList.filter(entry => entry.properties[0]!.value) }
    if (!isApart) return []
    const number = names.indexOf(name) + 1
    const isOwn = (text: string) => text.startsWith(name)
    return {
      field: shown.fields[name],
      together: name === 'ann' && [shown.since, shown.until, shown.files, shown.replacements],
      sensor: shown.sensors.find(([owner]) => owner === name),
      stages: shown.stages.filter(([stage]) => isOwn(stage as string)),
      versions: shown.versions.map(([version]) => version as string).filter(isOwn),
      tags: shown.tags.filter(isOwn),
      images: shown.images.filter(isOwn),
      marker: shown.markers[number],
      emails: shown.emails.filter(({ notes }) => isOwn(notes)).map(({ address, notes }) => [address, notes]),
      time: shown.operators.find(([id]) => id === number),
      roles: shown.userAssociations.find(({ user }) => user.id === number),
      controls: shown.ipcList.filter(entry => entry.properties[0]!.value && entry.number % 2 === number % 2),
    }
  }
  /** Their own parts as they have to stand, in the form until it is saved, and on the server then. */
  const wanted = { ann: ownPart('ann', server.plan), ben: ownPart('ben', server.plan) }

  function edit(name: Name, { draft }: Pick<Editor<Plan>, 'draft'>) {
    const text = `${name} ${++latest}`
    const number = names.indexOf(name) + 1
    const isOwn = (owner: string) => !isApart || owner.startsWith(name)
    const stages = draft.stages.filter(stage => isOwn(stage.name))
    /** The latest one is what people work on. */
    const stage = () => (chance(50) ? stages.at(-1) : pick(stages))
    const emails = draft.emails.filter(({ notes }) => isOwn(notes))
    const flag = <Entry extends object>(list: Entry[], field: keyof Entry, chosen = list[0]) =>
      list.forEach(entry => Object.assign(entry, { [field]: entry === chosen }))
    const sensor = isApart ? draft.sensors.find(sensor => sensor.name === name)! : pick(draft.sensors)!
    // Lists of choices have these objects too.
    const user = (id = latest) => Object.freeze({ id, surname: `${id}`, email: 'x' })
    const edits = {
      field: () => (draft.fields[name] = text),
      half: () => (draft.fields[name] = `${text}@`),
      clear: () => (draft.fields[name] = ''),
      agree: () => {
        Object.assign(draft, { family: { id: null, description: 'Pumps' }, status: 'DONE' })
        if (!draft.tags.some(({ description }) => /^belt$/i.test(description)))
          draft.tags.push({ id: null, description: name === 'ann' ? 'Belt' : 'BELT' })
      },
      title: () => isApart || (draft.title = text),
      period: () => (isApart && name === 'ben') || Object.assign(draft, chance(50) ? { since: text } : { until: text }),
      choose: () => (sensor.item = { id: latest, name: 'Press', area: 'A', speed: latest }),
      speed: () => sensor.item && (sensor.item.speed = latest),
      unchoose: () => (sensor.item = null),
      unspare: () => draft.sensors.splice(0, Infinity, ...draft.sensors.filter(other => other.name !== 'spare')),
      add: (like?: Stage) =>
        draft.stages.push({
          ...{ type: 'PIECES', hints: text, colour: `${latest}` },
          ...(like && { type: like.type, hints: like.hints, colour: like.colour }),
          ...{ name: text, code: `${latest}`, sequenceOrderNumber: draft.stages.length + 1, checks: [] },
        }),
      copy: () => edits.add(stage()),
      remove: () => stages.length && draft.stages.splice(draft.stages.indexOf(pick(stages)!), 1),
      move: () => {
        if (!stages.length || (isApart && name === 'ben')) return
        draft.stages.push(...draft.stages.splice(draft.stages.indexOf(pick(stages)!), 1))
      },
      rename: () => Object.assign(stage() ?? {}, { name: text }),
      hint: () => Object.assign(stage() ?? {}, { hints: chance(20) ? '' : text }),
      check: () => stage()?.checks.push({ entry: text }),
      recheck: () => Object.assign(pick(stage()?.checks ?? []) ?? {}, { entry: text }),
      uncheck: () => pick(stages)?.checks.shift(),
      version: () => draft.versions.push({ name: text, defaultVersion: !draft.versions.length }),
      unversion: () => {
        const gone = isApart ? undefined : pick(draft.versions)
        if (!gone) return
        draft.versions.splice(draft.versions.indexOf(gone), 1)
        if (gone.defaultVersion) flag(draft.versions, 'defaultVersion')
      },
      preset: () => (isApart && name === 'ben') || flag(draft.versions, 'defaultVersion', pick(draft.versions)),
      word: () => draft.tags.push({ id: null, description: text }),
      unword: () => isApart || draft.tags.shift(),
      user: () => draft.users.push(user()),
      unuser: () => draft.users.shift(),
      person: () => draft.operators.push({ user: user(), time: 0 }),
      time: () => Object.assign(draft.operators.find(({ user }) => user.id === number) ?? {}, { time: latest }),
      role: () => draft.userAssociations[number - 1]!.roles.push({ role: { id: latest }, editable: true }),
      unrole: () => draft.userAssociations[number - 1]!.roles.shift(),
      measure: () =>
        Object.assign(pick(draft.ipcList.filter(entry => !isApart || entry.number % 2 === number % 2))!.properties[0]!, { value: text }),
      email: () => draft.emails.push({ address: text, type: 'WORK', notes: text, preferred: !draft.emails.length }),
      readdress: () => Object.assign(pick(emails) ?? {}, { address: text }),
      // The former address becomes the second one.
      demote: () => {
        const first = pick(emails)
        // With another address and other notes it is another one, also for who has moved its flag.
        if (!first || (isApart && name === 'ben')) return
        draft.emails.push({ address: first.address, type: 'WORK', notes: text, preferred: false })
        first.address = text
      },
      note: () => (isApart && name === 'ben') || Object.assign(pick(emails) ?? {}, { notes: text }),
      prefer: () => (isApart && name === 'ben') || flag(draft.emails, 'preferred', pick(draft.emails)),
      unemail: () => {
        const gone = pick(emails)
        if (!gone || (isApart && gone.preferred)) return
        draft.emails.splice(draft.emails.indexOf(gone), 1)
        if (draft.emails.length === 1) flag(draft.emails, 'preferred')
      },
      replace: () =>
        (isApart && name === 'ben')
        || draft.replacements.push({ component: { description: chance(50) ? 'Belt' : text }, quantity: latest }),
      image: () => draft.images.push(text),
      mark: () => (draft.markers[number] = { id: `${number}`, lat: latest }),
      unmark: () => delete draft.markers[number],
      unimage: () => isApart || draft.images.shift(),
      file: () => (isApart && name === 'ben') || draft.files.push({ name: text, notes: text }),
      unnote: () => (isApart && name === 'ben') || delete pick(draft.files)?.notes,
      unfile: () => (isApart && name === 'ben') || draft.files.shift(),
    }
    const kinds = Object.keys(edits) as (keyof typeof edits)[]
    const kind = pick(['field' as const, ...[...kinds, ...kinds].slice(firstKind, firstKind + 8)])!
    edits[kind as 'copy']()
    see(name, draft)
    periods.add([draft.since, draft.until].join())
    wanted[name] = ownPart(name, draft)
    log(`${name}: ${kind} ${latest}`)
  }

  function store(name: Name, draft: Plan) {
    expect(periods.has([draft.since, draft.until].join())).toBe(true)
    const before = textsIn(server.plan)
    server.store(draft)
    const after = new Set(textsIn(server.plan))
    expect(before.filter(text => !after.has(text) && !seen[name].has(text))).toEqual([])
    for (const other of names) if (other !== name) isCurrent[other] = false
  }
  /** Opens the plan, changes it and saves it at once. */
  function visit(name: Name) {
    isVisited = true
    const draft = server.read()
    see(name, draft)
    for (let edits = 1 + random(4); edits; edits--) edit(name, { draft })
    if (!isHalf(draft)) store(name, draft)
    wanted[name] = ownPart(name, server.plan)
    isCurrent[name] = false
  }

  function open(name: Name) {
    isCurrent[name] = true
    see(name, server.plan)
    /** A save that the server finishes after the connection was lost. */
    let late: (() => void) | undefined

    function send(draft: Plan) {
      see(name, editor.draft)
      // It is sent again once, and only if it was stored: the rest is up to the user.
      expect(faults).toBeLessThan(3)
      if (isLost) expect(shownOf(draft)).toEqual(shownOf(server.plan))
      const fate = pick(['stored', 'stored', 'stored, answer lost', 'lost', 'stored late', 'refused'])
      log(`${name} sends: ${fate}`)
      isLost = fate !== 'stored'
      if (isLost) faults += fate === 'stored, answer lost' ? 1 : 2
      if (fate?.startsWith('stored')) {
        if (fate === 'stored late' && mode === 'one alone') late = () => store(name, draft)
        else store(name, draft)
      }
      if (chance(20)) edit(name, editor)
      return fate === 'stored' ? Promise.resolve() : Promise.reject(fate === 'refused' ? new ServerError(400, {}) : new ServerError(-1))
    }
    function reread() {
      // A connection that is gone often stays so.
      if (chance(faults ? 50 : 20)) {
        faults += 2
        return Promise.reject(new ServerError(-1))
      }
      late?.()
      late = undefined
      // Where parts are shared, he may do so in a second window.
      const other = names.find(other => other !== name && !(isApart && editors[other]))
      if (other && chance(faults ? 60 : 20)) visit(other)
      // The work goes on, and chosen records are edited elsewhere.
      if (chance(5)) server.plan.ipcList.push(control(server.plan.ipcList.length + 1))
      if (chance(5)) {
        server.plan.users.forEach(user => user.id < 4 && (user.surname += '!'))
        server.plan.sensors.forEach(({ item }) => item && item.id < 3 && (item.name += '!'))
        Object.assign(isCurrent, { ann: false, ben: false })
      }
      const answer = Promise.resolve(server.read())
      if (chance(10)) edit(name, editor)
      return answer
    }
    function done() {
      log(`${name} is done`)
      expect(shownOf(server.plan)).toEqual(shownOf(editor.draft))
      expect(Object.values(editor.draft.markers)).not.toContain(undefined)
      delete editors[name]
    }
    const editor: Editor<Plan> = useEditor(server.read(), send, done, { reread, together: ['since', 'until'] })
    return (editors[name] = editor)
  }

  for (let step = 0; step < 60; step++) {
    const name = pick(names)!
    const editor = editors[name] ?? open(name)
    if (chance(60) || isHalf(editor.draft)) {
      edit(name, editor)
      continue
    }
    let isOpen = true
    faults = 0
    isLost = false
    isVisited = false
    /** What a form that is closed half-typed may go back to. */
    const ready = [wanted[name]]
    const latestBefore = latest
    const parts = editor.draft.stages.map(stage => ({ id: stage.id, part: toRaw(stage) }))
    await editor.save(() => {
      if (!isHalf(editor.draft)) {
        ready.push(wanted[name])
        return true
      }
      if (isOpen && chance(50)) edit(name, editor)
      else isOpen = false
      return isOpen && !isHalf(editor.draft) ? true : isOpen ? false : undefined
    })
    see(name, editor.draft)
    if (faults < (isVisited || told.has(editor) ? 1 : 2) && !editor.refusal?.swap) expect(editor.refusal).toBeUndefined()
    for (const { id, part } of isOpen ? parts : []) {
      const kept = editor.draft.stages.find(stage => id !== undefined && stage.id === id)
      if (kept) expect(toRaw(kept)).toBe(part)
    }
    if (!isOpen) {
      log(`${name} has closed it half-typed`)
      if (editors[name]) wanted[name] = ownPart(name, server.plan)
      else {
        wanted[name] = ownPart(name, server.plan)
        expect(ready).toContainEqual(wanted[name])
      }
      delete editors[name]
    } else if (editor.refusal?.swap) {
      log(`${name} is told: ${Object.keys(editor.refusal.violationReport!).join()}`)
      expect([mode, isCurrent[name]]).toEqual(['two on the same parts', false])
      isCurrent[name] = true
      told.add(editor)
      see(name, server.plan)
      const [own, draft] = [shownOf(editor.draft), JSON.stringify(editor.draft)]
      editor.refusal.swap()
      // Who edits on while the plan is read may have replaced what it is about.
      if (latest === latestBefore) expect(JSON.stringify(editor.draft)).not.toBe(draft)
      if (chance(70)) {
        editor.refusal.swap()
        expect(shownOf(editor.draft)).toEqual(own)
      }
    }
    for (const each of names) expect(ownPart(each, editors[each]?.draft ?? server.plan)).toEqual(wanted[each])
  }
}

// Nobody waits for the pause after a correction; the server answers sooner.
vi.stubGlobal('setTimeout', async (run: () => void) => {
  for (let turn = 0; turn < 200; turn++) await Promise.resolve()
  run()
})

it.each<Mode>(['one alone', 'two on different parts', 'two on the same parts'])(
  'the server ends up with what the form shows: %s',
  async mode => {
    for (let seed = Number(process.env.SEED ?? 1); seed <= Number(process.env.SEEDS ?? 100); seed++) {
      const steps: string[] = []
      await run(seed, mode, line => steps.push(line)).catch((error: unknown) => {
        throw new Error(`With seed ${seed}, after\n${steps.slice(-20).join('\n')}`, { cause: error })
      })
    }
  },
  Infinity,
)
