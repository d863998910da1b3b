import { shallowReactive, watch } from 'vue'
import type { ModuleCode } from '@/core/constants'
import { readText, writeStored, writeText } from '@/core/storage'

const views = ['TREE', 'TABLE'] as const
export type ItemsView = (typeof views)[number]

const key = 'items-shown'
const [view, module] = (readText(sessionStorage, key) ?? '').split(' ')

/** View settings of all pages with items, stored until logout. */
export const shownItems = shallowReactive({
  view: views.find(each => each === view) ?? views[0],
  /** `NONE`: all modules. */
  module: (module || 'NONE') as ModuleCode | 'NONE',
})
watch(shownItems, shown => writeText(sessionStorage, key, `${shown.view} ${shown.module}`))

/** Storage key of the table's search and filter. */
const searched = 'items-filter'

/** Switches to the table, since the tree can't be filtered. */
export function searchInTable(search: string, filterObj: object) {
  writeStored(sessionStorage, searched, { search, filterObj })
  shownItems.view = 'TABLE'
}

export function showView(to: ItemsView) {
  if (to === 'TREE') writeStored(sessionStorage, searched, {})
  shownItems.view = to
}
