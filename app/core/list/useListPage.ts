import type { PageResult } from '../records'
import { shallowReactive } from 'vue'
import { draftOf } from '../forms/draft'
import { latestOnly } from '../server/latestOnly'
import { type PageQuery, reported } from '../server/server'
import { isRecord, readStored, writeStored } from '../storage'

export interface List<Row, Filter, View extends string = string> {
  /** Missing until the first page is here; while another one loads, the last one stays. A single row may be replaced. */
  rows?: Row[]
  paging?: PageResult<Row>['paginationInfo']
  loading: boolean
  failed: boolean
  page: number
  search: string
  filter: Filter
  noFilter: Filter
  /** How the rows are shown, or which of them: a view mode or a tab, kept with the filter. */
  view: View
  load: (page?: number) => Promise<void>
  /** Puts a search text and a filter in force, from the first page on. */
  find: (search: string, filter: Filter) => Promise<void>
  /** Takes the filter off and starts from the first page, where a row that was just added is most likely to be. */
  reset: () => Promise<void>
  /** Changes the view without asking the server again. */
  show: (view: View) => void
}

export interface ListOptions<Row, Filter, View extends string> {
  /** Names the list's entry in session storage: `users` is kept under `vorkanta-users-filter`. */
  name: string
  /** Ends that name where one page serves several lists. */
  part?: string
  noFilter: NoInfer<Filter>
  ask: (page: Required<PageQuery>, filter: Filter, view: View) => Promise<PageResult<Row>>
  rowsPerPage?: number
  /** The known views, the first of them being the usual one. */
  views?: readonly View[]
}

export function useListPage<Row, Filter extends object, View extends string = ''>(options: ListOptions<Row, Filter, View>) {
  const { name, part = '', noFilter, rowsPerPage = 15, views = [] } = options
  const key = `${name}-filter${part}`
  const stored = readStored(sessionStorage, key, isRecord) ?? {}
  const ask = latestOnly(options.ask)

  const keep = ({ page, filter, search, view }: List<Row, Filter, View>) =>
    writeStored(sessionStorage, key, { pagination: page, filterObj: filter, search, viewMode: view })

  const list: List<Row, Filter, View> = shallowReactive({
    loading: false,
    failed: false,
    page: 1,
    search: typeof stored.search === 'string' ? stored.search : '',
    filter: { ...noFilter, ...isRecord(stored.filterObj) ? stored.filterObj : {} },
    noFilter,
    view: views.find(view => view === stored.viewMode) ?? views[0] ?? '' as View,

    async load(page = list.page) {
      Object.assign(list, { page, loading: true, failed: false })
      keep(list)
      try {
        const answer = await ask({ pag: page, lim: rowsPerPage, search: list.search }, list.filter, list.view)
        if (answer) Object.assign(list, { rows: shallowReactive(answer.results), paging: answer.paginationInfo, loading: false })
      }
      catch (error) {
        Object.assign(list, { loading: false, failed: true })
        reported(error)
      }
    },

    find(search, filter) {
      Object.assign(list, { search, filter })
      return list.load(1)
    },

    reset: () => list.find(list.search, draftOf(noFilter)),

    show(view) {
      list.view = view
      keep(list)
    },
  })

  void list.load()
  return list
}
