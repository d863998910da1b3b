/*
 * Checks the app modules as a whole: their pages, the permissions for a sample of them, the menu
 * entries per role, and the references between them. The tests share a list of pages and a map by
 * name, which are built once on loading and then only read. A new page or menu entry therefore
 * needs a change of the expected values here.
 */
import { expect, it } from 'vitest'
import { appModules } from '.'
import textsEn from './texts.en'

/**
 * Keeps duplicates, which the map below drops.
 */
const all = appModules.flatMap(({ pages }) => pages)
const pages = new Map(all.map(page => [page.name, page]))

it('registers every page once, in the order of the modules', () => {
  // The order counts, as arrays are compared. MFC registers no pages, but its menu still leads to
  // pages of other modules and of the core.
  expect(appModules.map(({ menu, pages }) => [menu.code, pages.length])).toEqual([
    ['WRH', 8],
    ['TEL', 12],
    ['RCT', 6],
    ['PRD', 31],
    ['PRC', 27],
    ['MNT', 21],
    ['MFC', 0],
    ['DCTX', 6],
  ])
  // Names must differ across modules too: of the 111 pages, two with the same name would leave
  // only 110 in the map.
  expect(pages.size).toBe(all.length)
})

// The permission can belong to another module than the page: those of `prc` require roles of PRD.
it.each([
  ['wrh-manager-warehouses', '/wrh/manager/warehouses', 'WRH.WRH_MANAGER', undefined],
  ['wrh-admin-product', '/wrh/admin/products/:id', 'ADMIN', 'wrh-admin-products'],
  ['tel-reader-map', '/tel/reader/maps/:id', 'TEL.TEL_READER', 'tel-reader-maps'],
  ['rct-manager-log', '/rct/manager/log', 'RCT.RCT_MANAGER', undefined],
  ['prd-supervisor-instance', '/prd/supervisor/archive/:id', 'PRD.PRD_SUPERVISOR', 'prd-supervisor-archive'],
  ['prc-manager-subpinstance', '/prc/manager/orders/:id/subproduction/:subId', 'PRD.PRD_MANAGER', 'prc-manager-orders'],
  ['prc-operator-activity', '/prc/operator/activities/:id', 'PRD.PRD_OPERATOR', 'prc-operator-activities'],
  ['prc-operator-activities-archive', '/prc/operator/activities-archive', 'PRD.PRD_OPERATOR', undefined],
  [
    'mnt-maintAssistant-activity',
    '/mnt/maintenance-assistant/planning/:id',
    'MNT.MNT_MAINTENANCE_ASSISTANT',
    'mnt-maintAssistant-planning',
  ],
  ['dctx-manager-document', '/dctx/manager/documents/:id', 'DCTX.DCTX_DOCUMENT_MANAGER', 'dctx-manager-documents'],
])('%s is found at %s', (name, path, permission, list) => {
  expect(pages.get(name)).toMatchObject({ path, only: [permission], list })
})

// These names would fit the usual pattern, but the roles don't have these pages.
it.each(['prd-operator-templates', 'prd-supervisor-template', 'prd-operator-statistics', 'prc-operator-orders', 'mnt-operator-planning'])(
  'has no %s',
  name => expect(pages.has(name)).toBe(false),
)

it('puts each list into the menu for the roles that have it', () => {
  // The role is the second part of the page's name: `mnt-maintAssistant-planning` gives
  // `maintAssistant`. A name without a hyphen, such as `customers`, is used as it is.
  const menus = appModules.map(({ menu: { code, entries } }) => [
    code,
    entries.map(({ label, routes }) => `${label}: ${routes.map(({ page }) => page.split('-')[1] ?? page).join(' ')}`),
  ])

  // The order of the modules doesn't matter in this object, but that of the entries and of the
  // roles within an entry does.
  expect(Object.fromEntries(menus)).toEqual({
    WRH: ['warehouses: admin manager', 'products: admin manager', 'movements: admin manager'],
    TEL: ['items: admin manager reader', 'maps: admin manager reader'],
    RCT: ['applets: admin manager', 'executed_actions: admin manager'],
    PRD: [
      'lines: admin manager supervisor operator',
      'productions_archive: admin manager supervisor operator',
      'templates: admin manager',
      'requests: admin manager supervisor operator',
      'statistics: admin manager supervisor',
    ],
    PRC: [
      'activities: operator',
      'archive_activities: operator',
      'orders: admin manager supervisor',
      'orders_archive: admin manager supervisor',
      'templates: admin manager',
      'requests: admin manager supervisor operator',
    ],
    MNT: [
      'requests: admin operator maintAssistant supervisor manager',
      'planning: admin maintAssistant supervisor manager',
      'statistics: admin supervisor manager',
    ],
    MFC: ['customers: customers', 'requests: admin', 'statistics: admin'],
    DCTX: ['documents: admin manager consumer'],
  })
})

it('leads only to pages and texts that exist', () => {
  const entries = appModules.flatMap(({ menu }) => menu.entries)
  const targets = [...all.flatMap(({ list }) => list ?? []), ...entries.flatMap(({ routes }) => routes.map(({ page }) => page))]
  const labels = [...entries, ...all.flatMap(({ title }) => title ?? [])].map(({ label }) => label)

  // The rest is the core's.
  expect(targets.filter(name => !pages.has(name))).toEqual(['customers'])
  // Labels are reduced to distinct ones and sorted, so the order of modules has no influence. The
  // targets above keep duplicates, so a second reference to `customers` would fail.
  expect([...new Set(labels.filter(label => !(label in textsEn)))].sort()).toEqual(['customers', 'item_details', 'items', 'line', 'lines'])
})
