import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { defineComponent, h, onScopeDispose } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { useAddressMemory } from './addressMemory'
import { keepRouter, openPage, visits } from './openPage'
import { defineModule } from './pages'
import { addModule } from './SideMenuService'

/** Stores its selection in the URL, and removes it when unmounted. */
const Line = defineComponent(() => {
  const remember = useAddressMemory()
  remember({ stageId: '3' })
  onScopeDispose(() => remember({}))
  return () => h('p')
})
const view = () => Promise.resolve({})
addModule(
  defineModule({
    code: 'PRD',
    icon: 'fa-line-chart',
    route: 'production',
    prefix: 'prd',
    roles: { manager: 'USER.PRD.PRD_MANAGER' },
    screens: [
      { name: 'line', roles: ['manager'], view, keepsOnQuery: true },
      { name: 'list', roles: ['manager'], view },
    ],
  }),
)

const history = createMemoryHistory()
const router = createRouter({
  history,
  routes: [
    { name: 'prd-manager-line', path: '/lines/:id', component: Line },
    { name: 'prd-manager-list', path: '/lines', component: Line },
    { name: 'request', path: '/requests/:id', component: { render: () => h('p') } },
  ],
})
keepRouter(router)

beforeEach(async () => {
  await router.push('/lines/7')
  visits.value = 0
})

it('the next page keeps what its address asks for', async () => {
  mount(RouterView, { global: { plugins: [router] } })
  await flushPromises()
  expect(history.location).toBe('/lines/7?stageId=3')
  await router.push('/requests/5?tab=CHAT')
  await flushPromises()
  expect(history.location).toBe('/requests/5?tab=CHAT')
})

it.each([
  ['/lines/7', '/lines/7', 1],
  ['/lines/7?stageId=3', '/lines/7', 1],
  ['/lines/7', '/lines/7?stageId=3', 0],
  ['/lines/8', '/lines/7', 0],
  ['/lines?page=2', '/lines', 0],
])('from %s to %s builds the page shown anew: %d', async (from, to, times) => {
  await router.push(from)
  await openPage(to)
  expect([router.currentRoute.value.fullPath, visits.value]).toEqual([to, times])
})
