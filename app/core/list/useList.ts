import type { PageResult } from '../records'
import type { TextKey } from '../texts/translationsService'
import { shallowReactive, shallowRef, watch } from 'vue'
import { draftOf } from '../forms/draft'
import { type PageQuery, reported } from '../server/server'
import { askCurrent, nextMoment, noteMoment } from '../server/upToDate'
import { type Loaded, type LoadOptions, useLoad } from '../server/useLoad'
import { labelFor } from '../texts/labelFor'
import { isRecord, readStored, writeStored } from '../storage'
import { showToast } from '../toasts/toasts'

interface ShownPage<Row> {
  rows: Row[]
  paging: PageResult<Row>['paginationInfo']
  page: number
}

/** What `useLoad` gives, with page, search, filter and view. */
export interface List<Row, Filter, View extends string = string> extends Pick<
  Loaded<unknown>,
  'loading' | 'failed' | 'reason' | 'refresh'
> {
  /** Undefined until the first page of a new search or filter is loaded; while another page loads, the old rows stay. A single row may be replaced. */
  rows?: Row[]
  paging?: PageResult<Row>['paginationInfo']
  readonly page: number
  readonly search: string
  readonly filter: Filter
  readonly noFilter: Filter
  /** View mode or tab, stored with the filter. */
  readonly view: View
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

export interface ListOptions<Row, Filter, View extends string> extends Pick<LoadOptions<unknown>, 'of' | 'every'> {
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
  const { name, keepsPage, part = '', noFilter = {} as Filter, rowsPerPage = 15, views = [], growsBy, start, of, every } = options
  const key = name && `${name}-filter${part}`
  const stored: Record<string, unknown> = (key && readStored(sessionStorage, key, isRecord)) || {
    search: start?.search,
    viewMode: start?.view,
  }
  const storedFields = Object.entries(isRecord(stored.filterObj) ? stored.filterObj : {}).filter(([field, value]) =>
    hasTypeOf(value, noFilter[field as keyof Filter]),
  )
  const filter: Filter = { ...noFilter, ...Object.fromEntries(storedFields) }
  /** What is asked for and stored. Another search, filter or tab makes a new one, also if it is the same again. */
  const state = shallowRef(
    shallowReactive({
      page: keepsPage && Number.isInteger(stored.pagination) ? Math.max(1, stored.pagination as number) : 1,
      search: typeof stored.search === 'string' ? stored.search : '',
      filter,
      view: views.find(view => view === stored.viewMode) ?? views[0] ?? ('' as View),
    }),
  )
  type State = typeof state.value
  watch(
    () => ({ ...state.value }),
    ({ page, filter, search, view }) => {
      if (key) writeStored(sessionStorage, key, { pagination: page, filterObj: filter, search, viewMode: view })
    },
    { flush: 'sync' },
  )

  async function askRows({ search, filter, view }: State, pag: number, lim = rowsPerPage) {
    const moment = nextMoment()
    const answer = await options.ask({ pag, lim, search }, filter, view)
    noteMoment(answer.results, moment)
    return answer
  }

  async function askPage(asked: State, shown?: ShownPage<Row>): Promise<ShownPage<Row>> {
    for (let { page } = asked; ;) {
      // Reload all rows that are shown with one request; some may have been added on top.
      const shownPages = Math.max(page, Math.ceil((shown?.rows.length ?? 0) / rowsPerPage))
      const pag = growsBy ? 1 : page
      const { results, paginationInfo: paging } = await askRows(asked, pag, growsBy && shownPages * rowsPerPage)
      const lastPage = Math.max(1, paging.numPages)
      if (results.length || pag <= lastPage) return { rows: shallowReactive(results), paging, page }
      // The page no longer exists, for example because its only row was deleted.
      page = lastPage
    }
  }
  const loaded = useLoad(askPage, { every, of: () => state.value, page: () => state.value.page })
  // It may have been the last page, or one that can't be had.
  watch(
    () => !loaded.loading && loaded.value?.page,
    page => page && (state.value.page = page),
    { flush: 'sync' },
  )

  const isGrowing = shallowRef(false)
  /** Appends the next page. It is counted from the rows, as some may have been added on top meanwhile. */
  async function showMore() {
    const asked = state.value
    isGrowing.value = true
    try {
      const next = await askCurrent(async () => {
        const page = Math.max(asked.page, Math.floor((list.rows?.length ?? 0) / rowsPerPage)) + 1
        return { page, ...(await askRows(asked, page)) }
      })
      if (asked !== state.value || !list.rows) return
      const { page, results, paginationInfo: paging } = next
      const known = new Set(list.rows.map(growsBy!))
      loaded.value = {
        rows: shallowReactive([...list.rows, ...results.filter(row => !known.has(growsBy!(row)))]),
        // An empty page lies past the end, whatever it says.
        paging: results.length ? paging : { ...paging, lastResult: paging.numResults },
        page,
      }
    } catch (error) {
      reported(error)
    } finally {
      isGrowing.value = false
    }
  }

  /** The rows go, since they don't match the new search, filter or tab, and the first page is loaded. */
  function startQuery(changes: Partial<State>) {
    state.value = shallowReactive({ ...state.value, page: 1, ...changes })
    return loaded.load()
  }
  if (of) watch(of, () => void startQuery({}))

  const list: List<Row, Filter, View> = shallowReactive({
    get rows() {
      return loaded.value?.rows
    },
    set rows(rows) {
      loaded.value = rows && loaded.value && { ...loaded.value, rows: shallowReactive(rows) }
    },
    get paging() {
      return loaded.value?.paging
    },
    get loading() {
      return loaded.loading || isGrowing.value
    },
    get failed() {
      return loaded.failed
    },
    get reason() {
      return loaded.reason
    },
    get page() {
      return state.value.page
    },
    get search() {
      return state.value.search
    },
    get filter() {
      return state.value.filter
    },
    get view() {
      return state.value.view
    },
    noFilter,

    load(page = list.page) {
      state.value.page = page
      return loaded.load()
    },
    refresh: loaded.refresh,
    more: growsBy && showMore,
    find: (search, filter) => startQuery({ search, filter }),
    async reset(added, name) {
      await startQuery({ filter: draftOf(noFilter) })
      const idOf = (row: Row) => (row as { id?: unknown }).id
      if (added && name && !list.rows?.some(row => idOf(row) === idOf(added))) showToast('success', labelFor('saved', name))
    },
    show: view => void (state.value.view = view),
    switchTo: view => startQuery({ view }),
  })
  return list
}
