import { shallowReactive, watch } from 'vue'
import type { ModuleCode } from '@/core/constants'
import { readText, writeStored, writeText } from '@/core/storage'

const views = ['TREE', 'TABLE'] as const
export type ItemsView = (typeof views)[number]

const key = 'items-shown'
const [view, module] = (readText(sessionStorage, key) ?? '').split(' ')

/** How the pages of items show them, the own ones and those of customers alike; kept until logout. */
export const shownItems = shallowReactive({
  view: views.find(each => each === view) ?? views[0],
  /** `NONE` stands for all of them. */
  module: (module || 'NONE') as ModuleCode | 'NONE',
})
watch(shownItems, shown => writeText(sessionStorage, key, `${shown.view} ${shown.module}`))

/** Where the table keeps what is searched for. */
const searched = 'items-filter'

/** The tree always shows everything; whoever searches in it goes on in the table. */
export function searchInTable(search: string, filterObj: object) {
  writeStored(sessionStorage, searched, { search, filterObj })
  shownItems.view = 'TABLE'
}

export function showView(to: ItemsView) {
  if (to === 'TREE') writeStored(sessionStorage, searched, {})
  shownItems.view = to
}
