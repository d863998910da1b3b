/*
 * Checks how the user's panel is loaded, validated, given default filters and saved. `opened`
 * mounts a component around `usePanel` with a given server answer and waits until the panel is
 * there. The date is fixed, as default ranges are counted back from today.
 */
import type { Item } from '@/items/records'
import type { PrdStatsGraph } from './records'
import { beforeEach, expect, it, vi } from 'vitest'
import { mount } from '@vue/test-utils'
import { toasts } from '@/core/toasts/toasts'
import { getDefaultBuLine } from '@/items/ItemsService'
import { readPanel, usePanel } from './panel'
import { getFilter, saveFilter } from './PrdStatisticsService'

// Without a factory the module's functions become mocks that return undefined until a test sets an
// answer.
vi.mock('@/items/ItemsService')
vi.mock('./PrdStatisticsService')

const plant = { id: 7, name: 'Plant' } as unknown as Item
beforeEach(() => {
  // Only `Date` is faked. Real timers have to go on, as `vi.waitFor` and delayed work depend on
  // them.
  vi.useFakeTimers({ now: new Date(2024, 0, 3, 12), toFake: ['Date'] })
  vi.mocked(saveFilter).mockReset().mockResolvedValue(undefined)
  vi.mocked(getDefaultBuLine).mockReset().mockResolvedValue(plant)
  toasts.splice(0)
})

async function opened(saved?: object) {
  vi.mocked(getFilter).mockResolvedValue(saved as never)
  let used!: ReturnType<typeof usePanel>
  // The comma expression keeps what `usePanel` returns and gives the component a render function
  // that draws nothing.
  mount({ setup: () => ((used = usePanel()), () => null) })
  await vi.waitFor(() => expect(used.panel.value).toBeDefined())
  return used
}

it("creates and saves a default panel with all graphs for the user's business unit", async () => {
  const { panel } = await opened()
  // Days reach back one month from 3 January 2024. Requests go by week over three months, from
  // week 40 of 2023 to week 1 of 2024.
  expect(
    panel.value!.graphsList.map(({ type, filter }) => [type, filter!.periodType, filter!.since, filter!.until, filter!.items]),
  ).toEqual([
    ...['OEE', 'WORKING-TIME', 'PROCESS-ORDER-TIME', 'GOOD-PROD-PIECES', 'SCRAP-PROD-PIECES', 'SCRAP-PROD-PERC'].map(type => [
      type,
      'DAY',
      '20231203',
      '20240103',
      [plant],
    ]),
    ['PRD-REQUESTS', 'WEEK', '202340', '202401', [plant]],
  ])
  // The new panel is saved once, with the same content that is shown.
  expect(vi.mocked(saveFilter).mock.calls).toEqual([[panel.value]])
})

it('shows a message and saves nothing without a business unit', async () => {
  vi.mocked(getDefaultBuLine).mockResolvedValue(undefined)
  const { panel } = await opened()
  // The panel is empty but defined, so loading has ended, and the single toast is the message. Not
  // saving it lets a later visit create the defaults.
  expect([panel.value, toasts.length]).toEqual([{ viewType: 'BOX', graphsList: [] }, 1])
  expect(saveFilter).not.toHaveBeenCalled()
})

// Of seven entries, the unknown type and the null are dropped. A range chosen by the user stays,
// while an unchanged one or the unreadable 'soon' becomes the default range. Without a filter, or
// without any owner in it, the graph stays with a null filter.
it('opens incomplete panels saved by other versions', () => {
  const items = [plant]
  const filters = readPanel({
    viewType: 'TILES',
    graphsList: [
      { type: 'OEE', filter: { periodType: 'WEEK', since: '202001', until: '202010', isChangedPeriod: true, items } },
      { type: 'OEE', filter: { periodType: 'WEEK', since: '202001', until: '202010', isChangedPeriod: false, items } },
      { type: 'OEE', filter: { periodType: 'DAY', since: 'soon', isChangedPeriod: true, items, users: null } },
      { type: 'OEE', filter: null },
      { type: 'OEE', filter: { periodType: 'DAY', items: [] } },
      { type: 'NOISE' },
      null,
    ],
  })
  expect(filters!.viewType).toBe('BOX')
  expect(filters!.graphsList.map(({ filter }) => filter && [filter.since, filter.until, filter.users])).toEqual([
    ['202001', '202010', []],
    ['202340', '202401', []],
    ['20231203', '20240103', []],
    null,
    null,
  ])
  // An empty list is a panel that the user has emptied, whereas a missing one means that there is
  // no panel and defaults are due.
  expect([readPanel(undefined), readPanel({}), readPanel({ graphsList: [] })]).toEqual([
    undefined,
    undefined,
    { viewType: 'BOX', graphsList: [] },
  ])
})

it.each([
  [0, 1],
  [1, 0],
])('gives a graph the filter of the type that was chosen last, whichever answer comes first', async (first, second) => {
  // Opened with a saved, empty panel, so that loading it doesn't ask for the default item and the
  // queued answers are left for the resets.
  const { resetFilter } = await opened({ graphsList: [] })
  const answers = [0, 1].map(() => Promise.withResolvers<Item>())
  // The answers are queued in order of the calls: the first goes to the reset for requests, the
  // second to the one for 'OEE'.
  for (const { promise } of answers) vi.mocked(getDefaultBuLine).mockReturnValueOnce(promise)
  const graph: PrdStatsGraph = { type: 'PRD-REQUESTS', filter: null }
  const resets = [resetFilter(graph, true)]
  graph.type = 'OEE'
  resets.push(resetFilter(graph, true))
  answers[first]!.resolve(plant)
  await resets[first]
  // `resetFilter` reads the type after waiting, so even the answer to the first reset gives days,
  // not the weeks of requests.
  expect(graph.filter).toMatchObject({ periodType: 'DAY' })
  // Changes made by the user meanwhile are kept.
  graph.filter!.periodType = 'MONTH'
  // The later answer finds a filter already set and must leave it alone.
  answers[second]!.resolve(plant)
  await resets[second]
  expect(graph.filter).toMatchObject({ periodType: 'MONTH' })
})

it('saves only the graphs changed in this window', async () => {
  // `isChangedPeriod` has to be true, or reading the panel would replace these weeks by the
  // default range.
  const filter = (since: string) => ({ periodType: 'WEEK', since, until: '202010', isChangedPeriod: true, items: [plant] })
  const charts = (...weeks: string[]) => ({ graphsList: weeks.map(since => ({ type: 'OEE', filter: filter(since) })) })
  const { panel, save } = await opened(charts('202001', '202001'))
  // Stands for another window that has changed the second graph since this one was opened.
  vi.mocked(getFilter).mockResolvedValue(charts('202001', '202005') as never)
  panel.value!.graphsList[0]!.filter!.since = '202003'
  save()
  // `save` returns no promise, so the test has to wait for the request.
  await vi.waitFor(() => expect(saveFilter).toHaveBeenCalledOnce())
  // The first graph has this window's change, the second that of the other. Both are of type
  // 'OEE', and only their numbered ids keep them apart when merging.
  expect(vi.mocked(saveFilter).mock.lastCall![0]).toMatchObject(charts('202003', '202005'))
})
