import type { PageResult } from '../records'
import type { TextKey } from '../texts/translationsService'
import { shallowReactive, shallowRef, watch } from 'vue'
import { draftOf } from '../forms/draft'
import { type PageQuery, reported } from '../server/server'
import { type Loaded, type LoadOptions, useLoad } from '../server/useLoad'
import { answeredWrites } from '../server/upToDate'
import { labelFor } from '../texts/labelFor'
import { isRecord, readStored, writeStored } from '../storage'
import { showToast } from '../toasts/toasts'

interface ShownPage<Row> {
  rows: Row[]
  paging: PageResult<Row>['paginationInfo']
  page: number
  question: Question
}

/** Every other page, search, filter or tab is another question. */
interface Question {
  page: number
  /** How many rows are shown since some were added by hand. */
  rows?: number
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
  const storedFilter = Object.entries(isRecord(stored.filterObj) ? stored.filterObj : {}).filter(([field, value]) =>
    hasTypeOf(value, noFilter[field as keyof Filter]),
  )
  const question = shallowRef<Question>({
    page: keepsPage && Number.isInteger(stored.pagination) ? Math.max(1, stored.pagination as number) : 1,
  })
  const isGrowing = shallowRef(false)

  function saveState() {
    const { page, filter, search, view } = list
    if (key) writeStored(sessionStorage, key, { pagination: page, filterObj: filter, search, viewMode: view })
  }

  async function askPage(): Promise<ShownPage<Row>> {
    const asked = question.value
    const { search, filter, view } = list
    for (let { page } = asked; ;) {
      // Reload all rows that are shown with one request; some may have been added on top.
      const shownPages = Math.max(page, Math.ceil((asked.rows ?? 0) / rowsPerPage))
      const [pag, lim] = growsBy ? [1, shownPages * rowsPerPage] : [page, rowsPerPage]
      const { results, paginationInfo: paging } = await options.ask({ pag, lim, search }, filter, view)
      const lastPage = Math.max(1, paging.numPages)
      if (results.length || pag <= lastPage) return { rows: shallowReactive(results), paging, page, question: asked }
      // The page no longer exists, for example because its only row was deleted.
      page = lastPage
    }
  }

  async function loadPage(page: number) {
    if (page !== question.value.page) question.value = { page }
    const asked = question.value
    saveState()
    await loaded.load()
    // If another page can't be had, the former one stays.
    if (loaded.reason !== undefined && asked === question.value && loaded.value) {
      question.value = loaded.value.question
      loaded.refresh()
    }
    saveState()
  }

  /** Appends the next page. It is counted from the rows, as some may have been added on top meanwhile. */
  async function showMore() {
    const { value: asked } = question
    const writes = answeredWrites()
    const { search, filter, view } = list
    const page = Math.max(list.page, Math.floor(list.rows!.length / rowsPerPage)) + 1
    isGrowing.value = true
    try {
      const { results, paginationInfo: paging } = await options.ask({ pag: page, lim: rowsPerPage, search }, filter, view)
      if (asked !== question.value || !list.rows) return
      const known = new Set(list.rows.map(growsBy!))
      asked.page = page
      loaded.value = {
        rows: shallowReactive([...list.rows, ...results.filter(row => !known.has(growsBy!(row)))]),
        // An empty page lies past the end, whatever it says.
        paging: results.length ? paging : { ...paging, lastResult: paging.numResults },
        page,
        question: asked,
      }
      if (writes !== answeredWrites()) loaded.refresh()
    } catch (error) {
      reported(error)
    } finally {
      isGrowing.value = false
    }
  }

  /** Clears the rows, since they don't match the new search, filter or tab, and loads the first page. */
  function startQuery(changes: Partial<List<Row, Filter, View>>) {
    question.value = { page: 1 }
    loaded.value = undefined
    Object.assign(list, changes)
    return loadPage(1)
  }

  const list: List<Row, Filter, View> = shallowReactive({
    get rows() {
      return loaded.value?.rows
    },
    set rows(rows) {
      question.value.rows = rows?.length
      loaded.value = rows && loaded.value && { ...loaded.value, rows: shallowReactive(rows) }
    },
    get paging() {
      return loaded.value?.paging
    },
    get page() {
      return loaded.value?.question === question.value ? loaded.value.page : question.value.page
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
    search: typeof stored.search === 'string' ? stored.search : '',
    filter: { ...noFilter, ...Object.fromEntries(storedFilter) },
    noFilter,
    view: views.find(view => view === stored.viewMode) ?? views[0] ?? ('' as View),

    load: (page = list.page) => loadPage(page),
    refresh: () => loaded.refresh(),
    more: growsBy && showMore,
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

  const loaded = useLoad(askPage, { every, page: () => question.value })
  if (of) watch(of, () => void startQuery({}))
  return list
}
