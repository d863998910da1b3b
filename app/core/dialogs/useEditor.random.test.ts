import { beforeAll, expect, it, vi } from 'vitest'
import { ServerError } from '../server/server'
import { loadTexts, startTexts } from '../texts/translationsService'
import { type Editor, useEditor } from './useEditor'

/*
 * Two people edit one record at random, and any response may be lost. In the end the server has to hold what the form shows,
 * nobody's changes are undone, and nobody is told of a clash that isn't one. A failure names the seed that repeats it.
 */

beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

interface Stage {
  id?: number
  name: string
  hints: string
  sequenceOrderNumber: number
  checks: { id?: number; entry: string }[]
}
interface Plan {
  title: string
  fields: Record<string, string>
  stages: Stage[]
  tags: { id: number | null; description: string }[]
  people: { user: { id: number }; time: number }[]
  images: string[]
}
type Name = 'ann' | 'ben'

/** Random numbers below a limit, the same for each seed. */
function randomFrom(seed: number) {
  return (limit: number) => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) % limit
  }
}

/** Gives ids to new entries and words, like the platform. */
function planServer() {
  let latest = 100
  const words: string[] = []
  const withId = <Entry extends { id?: number }>(entry: Entry) => ({ ...entry, id: entry.id ?? ++latest })
  const wordId = (word: string) => (words.includes(word) ? words.indexOf(word) : words.push(word) - 1) + 1
  const stage = (id: number, owner: Name): Stage => ({ id, name: `${owner} ${id}`, hints: '', sequenceOrderNumber: id, checks: [] })
  const server = {
    plan: {
      title: 'Plan',
      fields: { ann: '', ben: '' },
      stages: [stage(1, 'ann'), stage(2, 'ben'), stage(3, 'ann'), stage(4, 'ben')],
      tags: [],
      people: [
        { user: { id: 1 }, time: 0 },
        { user: { id: 2 }, time: 0 },
      ],
      images: [],
    } as Plan,
    read: () => structuredClone(server.plan),
    store(sent: Plan) {
      const { stages, tags, ...rest } = JSON.parse(JSON.stringify(sent)) as Plan
      expect(stages.map(({ sequenceOrderNumber }) => sequenceOrderNumber)).toEqual(stages.map((_, index) => index + 1))
      server.plan = {
        ...rest,
        stages: stages.map(entry => ({ ...withId(entry), checks: entry.checks.map(withId) })),
        tags: tags.map(({ description }) => ({ id: wordId(description), description, used: true })),
      }
    },
  }
  return server
}

/** What both the form and the server show of a plan. */
const shownOf = ({ title, fields, stages, tags, people, images }: Plan) => ({
  title,
  fields: { ...fields },
  stages: stages.map(({ name, hints, checks }) => [name, hints, checks.map(({ entry }) => entry)]),
  tags: tags.map(({ description }) => description),
  people: people.map(({ user, time }) => [user.id, time]),
  images: [...images],
})

type Mode = 'one alone' | 'two on different parts' | 'two on the same parts'

async function run(seed: number, mode: Mode, log: (line: string) => void) {
  const random = randomFrom(seed)
  const chance = (percent: number) => random(100) < percent
  const pick = <Entry>(list: readonly Entry[]): Entry | undefined => list[random(list.length || 1)]
  const names: Name[] = mode === 'one alone' ? ['ann'] : ['ann', 'ben']
  const isApart = mode === 'two on different parts'
  const server = planServer()
  let latest = 100
  const editors: Partial<Record<Name, Editor<Plan>>> = {}
  /** Whether others have stored nothing since somebody has read the plan. */
  const isCurrent = { ann: true, ben: true }

  /** The part of a plan that nobody else changes. */
  function ownPart(name: Name, plan: Plan) {
    const shown = shownOf(plan)
    if (mode === 'one alone') return shown
    return isApart ? [shown.fields[name], shown.stages.filter(([stage]) => (stage as string).startsWith(name))] : []
  }
  /** Their own parts as they have to stand, in the form until it is saved, and on the server then. */
  const wanted = { ann: ownPart('ann', server.plan), ben: ownPart('ben', server.plan) }

  function edit(name: Name, { draft }: Editor<Plan>) {
    const text = `${name} ${++latest}`
    const own = draft.stages.filter(stage => !isApart || stage.name.startsWith(name))
    const number = () => draft.stages.forEach((stage, index) => (stage.sequenceOrderNumber = index + 1))
    const edits = {
      field: () => (draft.fields[name] = text),
      clear: () => (draft.fields[name] = ''),
      title: () => isApart || (draft.title = text),
      add: () => draft.stages.push({ name: text, hints: text, sequenceOrderNumber: draft.stages.length + 1, checks: [] }),
      rename: () => Object.assign(pick(own) ?? {}, { name: text }),
      hint: () => Object.assign(pick(own) ?? {}, { hints: chance(20) ? '' : text }),
      check: () => pick(own)?.checks.push({ entry: text }),
      recheck: () => Object.assign(pick(pick(own)?.checks ?? []) ?? {}, { entry: text }),
      uncheck: () => pick(own)?.checks.shift(),
      remove: () => own.length && (draft.stages.splice(draft.stages.indexOf(pick(own)!), 1), number()),
      move: () => isApart || (draft.stages.push(...draft.stages.splice(random(draft.stages.length || 1), 1)), number()),
      word: () => draft.tags.push({ id: null, description: text }),
      unword: () => isApart || draft.tags.shift(),
      time: () => Object.assign(draft.people.find(({ user }) => user.id === names.indexOf(name) + 1) ?? {}, { time: latest }),
      person: () => draft.people.push({ user: { id: latest }, time: 0 }),
      image: () => draft.images.push(text),
      unimage: () => isApart || draft.images.shift(),
    }
    const kind = pick(Object.keys(edits) as (keyof typeof edits)[])!
    edits[kind]()
    wanted[name] = ownPart(name, draft)
    log(`${name}: ${kind} ${latest}`)
  }

  function open(name: Name) {
    isCurrent[name] = true
    /** A save that the server finishes after the connection was lost. */
    let late: (() => void) | undefined

    function send(draft: Plan) {
      const store = () => {
        server.store(draft)
        for (const other of names) if (other !== name) isCurrent[other] = false
      }
      const fate = pick(['stored', 'stored', 'stored, answer lost', 'lost', 'stored late', 'refused'])
      log(`${name} sends: ${fate}`)
      if (fate?.startsWith('stored')) {
        if (fate === 'stored late' && mode === 'one alone') late = store
        else store()
      }
      if (chance(20)) edit(name, editor)
      return fate === 'stored' ? Promise.resolve() : Promise.reject(fate === 'refused' ? new ServerError(400, {}) : new ServerError(-1))
    }
    function reread() {
      if (chance(25)) return Promise.reject(new ServerError(-1))
      late?.()
      late = undefined
      return Promise.resolve(server.read())
    }
    function done() {
      log(`${name} is done`)
      expect(shownOf(server.plan)).toEqual(shownOf(editor.draft))
      delete editors[name]
    }
    const editor: Editor<Plan> = useEditor(server.read(), send, done, { reread })
    return (editors[name] = editor)
  }

  for (let step = 0; step < 60; step++) {
    const name = pick(names)!
    const editor = editors[name] ?? open(name)
    if (chance(60)) {
      edit(name, editor)
      continue
    }
    const wasCurrent = isCurrent[name]
    await editor.save()
    if (editor.refusal?.swap) {
      log(`${name} is told: ${Object.keys(editor.refusal.violationReport!).join()}`)
      expect([mode, wasCurrent]).toEqual(['two on the same parts', false])
      isCurrent[name] = true
      if (chance(30)) editor.refusal.swap()
    }
    for (const each of names) expect(ownPart(each, editors[each]?.draft ?? server.plan)).toEqual(wanted[each])
  }
}

// Nobody waits for the pause after a correction.
vi.stubGlobal('setTimeout', (run: () => void) => queueMicrotask(run))

it.each<Mode>(['one alone', 'two on different parts', 'two on the same parts'])(
  'the server ends up with what the form shows: %s',
  async mode => {
    for (let seed = 1; seed <= Number(process.env.SEEDS ?? 40); seed++) {
      const steps: string[] = []
      await run(seed, mode, line => steps.push(line)).catch((error: unknown) => {
        throw new Error(`With seed ${seed}, after\n${steps.slice(-20).join('\n')}`, { cause: error })
      })
    }
  },
  30_000,
)
