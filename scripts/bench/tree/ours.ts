/*
 * Mounts `ItemFilterTree` with a `fetch` that answers from memory, so no server or network affects
 * the times. It has to be replaced before `mount`, as the tree may ask for items at once.
 */
import { Quasar } from 'quasar'
import { createApp, h } from 'vue'
import { iconMapFn } from '@/core/icons/registry'
import ItemFilterTree from '@/items/trees/ItemFilterTree.vue'
import { t } from '../../../app/core/texts/translationsService'
import { type BenchItem, store } from './items.ts'
import '@/core/icons/icons'
import '@/styles/quasar.sass'
import '@/styles/base.css'

const everything = [store, ...store.children]

/** Mocks the platform server. */
window.fetch = address => {
  const query = new URL(new Request(address).url).searchParams
  const parent = everything.find(({ id }) => String(id) === query.get('parentId'))
  // Without a known `parentId` the answer is the root. Children are emptied, so each answer holds
  // one level, while `leaf` still tells whether there are more.
  const results = (parent?.children ?? [store]).map((item): BenchItem => ({ ...item, children: [] }))
  return Promise.resolve(Response.json({ vrkId: 'own', results, paginationInfo: { numResults: results.length } }))
}

const app = createApp(() => h(ItemFilterTree, { module: 'CORE', itemsList: [] })).use(Quasar, {})
app.config.globalProperties.$t = t
app.config.globalProperties.$q.iconMapFn = iconMapFn
app.mount('#app')
