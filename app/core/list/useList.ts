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
  /** Undefined until the first page of a new search or filter is loaded; while another page loads, the old rows stay. A single row may be replaced. */
  rows?: Row[]
  paging?: PageResult<Row>['paginationInfo']
  loading: boolean
  /** Loading has failed and there are no rows. If only another page fails to load, the current one stays. */
  failed: boolean
  page: number
  search: string
  filter: Filter
  noFilter: Filter
  /** View mode or tab, stored with the filter. */
  view: View
  /** Loads a page, by default the current one again. */
  load: (page?: number) => Promise<void>
  /** Appends the next page to the rows; only with `growsBy`. */
  more?: () => Promise<void>
  /** Applies a search text and a filter, and loads the first page. */
  find: (search: string, filter: Filter) => Promise<void>
  /** Resets the filter and loads the first page. If the row `added` isn't on it, a toast confirms that `name` was saved. */
  reset: (added?: Row, name?: string) => Promise<void>
  /** Changes the view mode without reloading. */
  show: (view: View) => void
  /** Changes the tab and loads its first page. */
  switchTo: (view: View) => Promise<void>
}

/** Props of `ListPage` and `ListView`. */
export interface ListFrame<Row, Filter, View extends string> {
  list: List<Row, Filter, View>
  /** Label of the search field; without it there is no search. */
  searchLabel?: TextKey
  /** Accessible label, for pages with several lists. */
  rowsLabel?: TextKey
  /** Label of the button that adds a row; without it there is no button. */
  add?: TextKey
  /** Message for an empty list. */
  empty?: TextKey
}

export interface ListOptions<Row, Filter, View extends string> {
  /** Key in session storage: `users` is stored as `vorkanta-users-filter`. Without a name nothing is stored. */
  name?: string
  /** Also restores the page number; other lists start on the first page. */
  keepsPage?: boolean
  /** Suffix of the storage key, where one page has several lists. */
  part?: string
  noFilter?: NoInfer<Filter>
  ask: (page: Required<PageQuery>, filter: Filter, view: View) => Promise<PageResult<Row>>
  rowsPerPage?: number
  /** Initial search and view if nothing is stored. */
  start?: { search: string; view: NoInfer<View> }
  /** All valid views; the first is the default. */
  views?: readonly View[]
  /** Enables a "Show others" button, which appends rows, instead of pagination. Returns a row's key, by which duplicates are dropped. */
  growsBy?: (row: NoInfer<Row>) => unknown
}

/** Whether a stored filter value has the type of the default one: it may come from another version of the program. */
const hasTypeOf = (value: unknown, usual: unknown) =>
  Array.isArray(usual)
    ? Array.isArray(value) && value.every(entry => entry !== null)
    : usual === undefined || usual === null || value === null || typeof value === typeof usual

/** List with server-side pagination, search and filter, whose state is kept in session storage. `ListView` renders it. */
export function useList<Row, Filter extends object = object, View extends string = ''>(
  options: ListOptions<Row, Filter, View>,
): List<Row, Filter, View> {
  const { name, keepsPage, part = '', noFilter = {} as Filter, rowsPerPage = 15, views = [], growsBy, start } = options
  const key = name && `${name}-filter${part}`
  const stored: Record<string, unknown> = (key && readStored(sessionStorage, key, isRecord)) || {
    search: start?.search,
    viewMode: start?.view,
  }
  const storedFilter = Object.entries(isRecord(stored.filterObj) ? stored.filterObj : {}).filter(([field, value]) =>
    hasTypeOf(value, noFilter[field as keyof Filter]),
  )
  const ask = latestOnly(options.ask)
  let shownPage = 1

  function saveState() {
    const { page, filter, search, view } = list
    if (key) writeStored(sessionStorage, key, { pagination: page, filterObj: filter, search, viewMode: view })
  }

  function withNewRows(rows: Row[]) {
    const known = new Set(list.rows?.map(growsBy!))
    return [...(list.rows ?? []), ...rows.filter(row => !known.has(growsBy!(row)))]
  }

  async function loadPage(page: number, adds = false) {
    Object.assign(list, { page, loading: true, failed: false })
    forgetFailures()
    saveState()
    // Reload all appended pages with one request.
    const [pag, lim] = growsBy && !adds ? [1, page * rowsPerPage] : [page, rowsPerPage]
    try {
      const answer = await ask({ pag, lim, search: list.search }, list.filter, list.view)
      if (!answer) return
      const { results, paginationInfo: paging } = answer
      const lastPage = Math.max(1, paging.numPages)
      // The page no longer exists, for example because its only row was deleted: load the last one.
      if (!results.length && pag > lastPage) return await loadPage(lastPage)
      shownPage = page
      Object.assign(list, { rows: shallowReactive(adds ? withNewRows(results) : results), paging, loading: false })
    } catch (error) {
      Object.assign(list, { loading: false, failed: !list.rows, page: list.rows ? shownPage : page })
      saveState()
      reported(error)
    }
  }

  /** Clears the rows, since they don't match the new search, filter or tab, and loads the first page. */
  function startQuery(changes: Partial<List<Row, Filter, View>>) {
    Object.assign(list, { rows: undefined, paging: undefined }, changes)
    return loadPage(1)
  }

  const list: List<Row, Filter, View> = shallowReactive({
    loading: false,
    failed: false,
    page: 1,
    search: typeof stored.search === 'string' ? stored.search : '',
    filter: { ...noFilter, ...Object.fromEntries(storedFilter) },
    noFilter,
    view: views.find(view => view === stored.viewMode) ?? views[0] ?? ('' as View),

    load: (page = list.page) => loadPage(page),
    more: growsBy && (() => loadPage(list.page + 1, true)),
    find: (search, filter) => startQuery({ search, filter }),
    async reset(added, name) {
      await startQuery({ filter: draftOf(noFilter) })
      const idOf = (row: Row) => (row as { id?: unknown }).id
      if (added && name && !list.rows?.some(row => idOf(row) === idOf(added))) showToast('success', labelFor('saved', name))
    },
    switchTo: view => startQuery({ view }),

    show(view) {
      list.view = view
      saveState()
    },
  })

  onLostResponse(() => void list.load())
  void loadPage(keepsPage && Number.isInteger(stored.pagination) ? Math.max(1, stored.pagination as number) : 1)
  return list
}
