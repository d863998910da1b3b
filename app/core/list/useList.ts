import type { PageResult } from '../records'
import type { TextKey } from '../texts/translationsService'
import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { onLostResponse } from '../server/lostResponses'
import { latestOnly } from '../server/latestOnly'
import { type PageQuery, reported } from '../server/server'
import { labelFor } from '../texts/labelFor'
import { isRecord, readStored, writeStored } from '../storage'
import { forgetFailures, showToast } from '../toasts/toasts'

export interface List<Row, Filter, View extends string = string> {
  /** Missing until the first page of what was asked for is here; while another page loads, the last one stays. A single row may be replaced. */
  rows?: Row[]
  paging?: PageResult<Row>['paginationInfo']
  loading: boolean
  /** Nothing can be shown. A page that can't be turned to leaves the one that is shown. */
  failed: boolean
  page: number
  search: string
  filter: Filter
  noFilter: Filter
  /** How the rows are shown, or which of them: a view mode or a tab, kept with the filter. */
  view: View
  /** Turns to a page, or brings what is shown again. */
  load: (page?: number) => Promise<void>
  /** Adds the next page to the rows shown; only in a list that grows. */
  more?: () => Promise<void>
  /** Puts a search text and a filter in force, from the first page on. */
  find: (search: string, filter: Filter) => Promise<void>
  /** Takes the filter off and starts from the first page. A row that was just added, but doesn't stand there, is named. */
  reset: (added?: Row, name?: string) => Promise<void>
  /** Changes how the rows are shown, without asking the server again. */
  show: (view: View) => void
  /** Changes which rows are shown, from the first page on. */
  switchTo: (view: View) => Promise<void>
}

/** What the frames around a list take, in a page and elsewhere. */
export interface ListFrame<Row, Filter, View extends string> {
  list: List<Row, Filter, View>
  /** The search field; without one there is none. */
  searchLabel?: TextKey
  /** What is listed, by which a listener tells several lists on one page apart. */
  rowsLabel?: TextKey
  /** The button that adds a row; without one there is none. */
  add?: TextKey
  /** What there is none of. */
  empty?: TextKey
}

export interface ListOptions<Row, Filter, View extends string> {
  /** Names the list's entry in session storage: `users` is kept under `vorkanta-users-filter`. Without a name nothing is kept. */
  name?: string
  /** Comes back on the page that was shown last; others begin with the first. */
  keepsPage?: boolean
  /** Ends that name where one page serves several lists. */
  part?: string
  noFilter?: NoInfer<Filter>
  ask: (page: Required<PageQuery>, filter: Filter, view: View) => Promise<PageResult<Row>>
  rowsPerPage?: number
  /** What is searched for at first where nothing is kept. */
  start?: { search: string, view: NoInfer<View> }
  /** The known views, the first of them being the usual one. */
  views?: readonly View[]
  /** Makes the list grow by "Show others" in place of turning pages. It tells rows apart, of which one may come again. */
  growsBy?: (row: NoInfer<Row>) => unknown
}

/** What was stored by another version of the program, or by a hand, may be no list where one is needed. */
const fits = (value: unknown, usual: unknown) => Array.isArray(usual)
  ? Array.isArray(value) && value.every(entry => entry !== null)
  : usual === undefined || usual === null || value === null || typeof value === typeof usual

/** The rows that a server sends page by page, with search, filter and view; `ListView` draws them. */
export function useList<Row, Filter extends object = object, View extends string = ''>(options: ListOptions<Row, Filter, View>): List<Row, Filter, View> {
  const { name, keepsPage, part = '', noFilter = {} as Filter, rowsPerPage = 15, views = [], growsBy, start } = options
  const key = name && `${name}-filter${part}`
  const stored: Record<string, unknown> = (key && readStored(sessionStorage, key, isRecord)) || { search: start?.search, viewMode: start?.view }
  const storedFilter = Object.entries(isRecord(stored.filterObj) ? stored.filterObj : {}).filter(([field, value]) => fits(value, noFilter[field as keyof Filter]))
  const ask = latestOnly(options.ask)
  let shownPage = 1

  function keep() {
    const { page, filter, search, view } = list
    if (key) writeStored(sessionStorage, key, { pagination: page, filterObj: filter, search, viewMode: view })
  }

  function joined(rows: Row[]) {
    const known = new Set(list.rows?.map(growsBy!))
    return [...list.rows ?? [], ...rows.filter(row => !known.has(growsBy!(row)))]
  }

  async function turnTo(page: number, adds = false) {
    Object.assign(list, { page, loading: true, failed: false })
    forgetFailures()
    keep()
    // What has grown over several pages comes again as one.
    const [pag, lim] = growsBy && !adds ? [1, page * rowsPerPage] : [page, rowsPerPage]
    try {
      const answer = await ask({ pag, lim, search: list.search }, list.filter, list.view)
      if (!answer) return
      const { results, paginationInfo: paging } = answer
      const lastPage = Math.max(1, paging.numPages)
      // The only row of the last page was deleted.
      if (!results.length && pag > lastPage) return await turnTo(lastPage)
      shownPage = page
      Object.assign(list, { rows: shallowReactive(adds ? joined(results) : results), paging, loading: false })
    }
    catch (error) {
      Object.assign(list, { loading: false, failed: !list.rows, page: list.rows ? shownPage : page })
      keep()
      reported(error)
    }
  }

  /** The former rows are no answer to what is asked now. */
  function startAnew(changes: Partial<List<Row, Filter, View>>) {
    Object.assign(list, { rows: undefined, paging: undefined }, changes)
    return turnTo(1)
  }

  const list: List<Row, Filter, View> = shallowReactive({
    loading: false,
    failed: false,
    page: 1,
    search: typeof stored.search === 'string' ? stored.search : '',
    filter: { ...noFilter, ...Object.fromEntries(storedFilter) },
    noFilter,
    view: views.find(view => view === stored.viewMode) ?? views[0] ?? '' as View,

    load: (page = list.page) => turnTo(page),
    more: growsBy && (() => turnTo(list.page + 1, true)),
    find: (search, filter) => startAnew({ search, filter }),
    async reset(added, name) {
      await startAnew({ filter: draftOf(noFilter) })
      const idOf = (row: Row) => (row as { id?: unknown }).id
      if (added && name && !list.rows?.some(row => idOf(row) === idOf(added))) showToast('success', labelFor('saved', name))
    },
    switchTo: view => startAnew({ view }),

    show(view) {
      list.view = view
      keep()
    },
  })

  onLostResponse(() => void list.load())
  void turnTo(keepsPage && Number.isInteger(stored.pagination) ? Math.max(1, stored.pagination as number) : 1)
  return list
}
