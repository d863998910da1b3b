/*
 * Checks how the changes of two people to the same rule are joined. Each case derives one's own
 * draft and the current state of the server from `shown`, then passes both through `joinMeanwhile`
 * with `joinApplets`. Independent changes must combine, while clashing ones must throw a report
 * that names the field.
 */
import type { AppletDraft } from '../AppletService'
import type { Applet } from '../records'
import { beforeAll, expect, it } from 'vitest'
import { joinMeanwhile } from '@/core/forms/joinMeanwhile'
import { loadTexts, startTexts } from '@/core/texts/translationsService'
import { joinApplets } from './joinApplets'

// The reports contain translated labels such as `Triggers`, so the texts have to be loaded before
// the cases run.
beforeAll(async () => {
  startTexts({ en: () => import('@/texts.en') }, 'en')
  await loadTexts()
})

const shown = {
  id: 1,
  name: 'Heat',
  active: true,
  objectId: 7,
  objectName: 'Press',
  trigger: { conditions: [], occurrences: 1, timeFrame: 0 },
  actions: [{ type: { id: 1 }, json: {} }],
} as unknown as Applet
const often = { conditions: [], occurrences: 3, timeFrame: 60_000 }
const rarely = { conditions: [], occurrences: 2, timeFrame: 90_000 }
const elsewhere = { objectId: 8, objectName: 'Oven' } as Pick<Applet, 'objectId' | 'objectName'>

// After the title come one's own changes, those of the other person, and the result: fields of the
// joined rule, or an array of labels if a clash is reported. Once the item differs, trigger and
// actions belong to it, so one's own name still fits but one's own actions clash under `Item`.
it.each<[string, Partial<AppletDraft>, Partial<Applet>, Partial<Applet> | string[]]>([
  ['nobody else', { name: 'Hot' }, {}, { name: 'Hot' }],
  ['who switched it off', { trigger: often }, { active: false }, { active: false, trigger: often }],
  ['who changed something else', { trigger: often }, { name: 'Hot', actions: [] }, { name: 'Hot', trigger: often, actions: [] }],
  ['who changed the same to the same', { trigger: often }, { trigger: { ...often } }, { trigger: often }],
  ['who changed the same', { name: 'Hot', trigger: often }, { trigger: rarely }, ['Triggers']],
  [
    'who chose another item',
    { name: 'Hot' },
    { ...elsewhere, trigger: often, actions: [] },
    { ...elsewhere, name: 'Hot', trigger: often, actions: [] },
  ],
  ['who chose another item for what was changed', { actions: [] }, { ...elsewhere, trigger: often }, ['Item']],
])('joins what was changed with the changes of somebody %s', (_, own, theirs, expected) => {
  // The same `join` has to serve both calls below, as the second one relies on the clash having
  // been reported already.
  const join = joinMeanwhile<AppletDraft>(shown, joinApplets)
  const [draft, now] = [
    { ...shown, ...own },
    { ...shown, ...theirs },
  ]
  if (!Array.isArray(expected)) return expect(join(draft, now)).toEqual({ ...shown, ...expected })
  expect(() => join(draft, now)).toThrow(
    expect.objectContaining({ body: expect.objectContaining({ violationReport: Object.fromEntries(expected.map(label => [label, []])) }) }),
  )
  // Whoever has been told may go on.
  expect(join(draft, now)).toEqual(draft)
})

it("takes what was sent before without an answer for one's own", () => {
  const join = joinMeanwhile<AppletDraft>(shown, joinApplets)
  // The server holds exactly what was sent, 3 occurrences in 60 seconds, so the later draft with 2
  // in 90 seconds replaces it without a report.
  const sent = { ...shown, trigger: often }
  expect(join({ ...shown, trigger: rarely }, sent, [sent])).toEqual({ ...shown, trigger: rarely })
})
