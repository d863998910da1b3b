import type { User } from '@/core/organisation/records'
import type { PlannedActivity } from '../records'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { ServerError } from '@/core/server/server'
import { getUser } from '@/core/session/vrkAuthenticationService'
import { getActivityById } from '../MntPlannedActivitesService'
import { useReportEditor } from './useReportEditor'
import { withDurations } from './workDurations'

vi.mock('../MntPlannedActivitesService')
vi.mock('@/core/session/vrkAuthenticationService')

const worker = { user: { id: 8, firstName: 'Katarzyna', surname: 'Nowicka' }, involvementStartTimestamp: 60_000 }
const activity = {
  id: 7,
  checkList: [{ id: 1, entry: 'Oil', value: null }],
  questions: [],
  request: { id: 3, currentStatus: 'ACCEPTED', maintenanceAssistances: [worker] },
} as unknown as PlannedActivity

function open(form = 'closure', now = 180_000, shown = activity) {
  const screen = effectScope()
  const send = vi.fn().mockRejectedValue(new ServerError(400, { message: 'No' }))
  const withDefaults = (shown: PlannedActivity) => withDurations(shown, () => true, new Date(now))
  const editor = screen.run(() => useReportEditor()(shown, { name: form, withDefaults, send }, () => {}))!
  return { editor, send, close: () => screen.stop() }
}
const resultIn = ({ editor }: ReturnType<typeof open>) => [
  editor.isRestored,
  editor.draft.checkList[0]!.value,
  editor.draft.request.maintenanceAssistances![0]!.involvementDuration,
]

beforeEach(async () => {
  localStorage.clear()
  vi.mocked(getUser).mockReturnValue({ vrkId: 'A-1' } as unknown as User)
  vi.mocked(getActivityById).mockResolvedValue(activity)
  const form = open()
  form.editor.draft.checkList[0]!.value = 'UNDONE'
  await nextTick()
  await form.editor.save()
  form.close()
})

it('restores unsaved entries, with current default values', () => {
  expect(resultIn(open('closure', 240_000))).toEqual([true, 'UNDONE', 180_000])
})

it('leaves who joins after the end without a duration', () => {
  const late = { ...activity.request.maintenanceAssistances![0]!, involvementStartTimestamp: 180_001 }
  const { request } = activity
  expect(resultIn(open('closure', 180_000, { ...activity, request: { ...request, maintenanceAssistances: [late] } }))[2]).toBeUndefined()
})

it('doesn’t restore entries that were saved, though the response was lost', () => {
  const arrived = { ...activity, checkList: [{ ...activity.checkList[0]!, value: 'UNDONE' as const }] }
  expect(resultIn(open('closure', 180_000, arrived))).toEqual([false, 'UNDONE', 120_000])
})

it.each<[string, () => ReturnType<typeof open>]>([
  ['another form', () => open('checklist')],
  [
    'somebody else',
    () => {
      vi.mocked(getUser).mockReturnValue({ vrkId: 'A-2' } as unknown as User)
      return open()
    },
  ],
  ...['"draft":{', '"checkList":[', '"user":{'].map((part): [string, () => ReturnType<typeof open>] => [
    `a form that finds ${part} broken`,
    () => {
      for (const [name, text] of Object.entries(localStorage))
        localStorage.setItem(name, String(text).replaceAll(part, `"lost":${part.at(-1)}`))
      return open()
    },
  ]),
])('doesn’t restore them for %s', (_, openOther) => {
  expect(resultIn(openOther())).toEqual([false, null, 120_000])
})
