import type { Locator, Page } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { choose, expect, people, test } from './support.ts'

type Records = Platform['records']

/** Something new that is written in a dialog. */
interface Creation {
  at: string | ((records: Records) => string)
  /** The buttons that open the dialog. */
  by: string[]
  title: string
  /** What is typed into which field, or done else. */
  fill: Record<string, string> | ((dialog: Locator) => Promise<unknown>)
  /** Where it is sent to. */
  to: string
  among: (records: Records) => Iterable<unknown>
}

/** Lets the server do what it is asked at the address, but keeps that answer and all later ones until the test calls back. */
async function loseAnswers(page: Page, address: string) {
  let isLost = false
  const requests = /\/vorkanta-[a-z-]+\/v1\//
  await page.route(requests, async route => {
    const request = route.request()
    if (!isLost && !(request.method() === 'POST' && new URL(request.url()).pathname.endsWith(`/${address}`))) return route.fallback()
    if (!isLost) {
      isLost = true
      await route.fetch()
    }
    await route.abort()
  })
  return () => page.unroute(requests)
}

const file = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('N10 G54') }
const named = <R extends { name: string | null }>(rows: Iterable<R>, name: string) => [...rows].find(row => row.name === name)!

async function fillVersion(dialog: Locator) {
  await dialog.getByLabel('Version name *').fill('2031')
  await dialog.getByRole('button', { name: 'Add file' }).click()
  await dialog.locator('input[type=file]').setInputFiles(file)
  await expect(dialog.getByText(file.name)).toBeVisible()
}

const tables: Record<string, { as: string; creations: Creation[] }> = {
  'people and companies': {
    as: people.admin,
    creations: [
      {
        at: '/contacts',
        by: ['Add'],
        title: 'New contact',
        fill: { 'Name *': 'Ada', 'Surname *': 'Zanon ' },
        to: 'contacts',
        among: ({ contacts }) => contacts,
      },
      {
        at: ({ contacts }) => `/contacts/${named(contacts, 'Adele').id}`,
        by: ['Add: Address'],
        title: 'New address',
        fill: { 'Address *': 'Via Lunga 3', 'Zip code *': '36100' },
        to: 'points',
        among: ({ points }) => points,
      },
      {
        at: '/customers',
        by: ['Add'],
        title: 'New customer',
        fill: { 'Name *': 'Cartiera' },
        to: 'groups',
        among: ({ groups }) => groups,
      },
      {
        at: '/users',
        by: ['Add'],
        title: 'New user',
        async fill(dialog) {
          for (const [label, text] of Object.entries({ 'Name *': 'Pia', 'Surname *': 'Zoni', 'Email *': 'pia.zoni@valdorsa.example' }))
            await dialog.getByLabel(label, { exact: true }).fill(text)
          await dialog.getByLabel('Language *').click()
          await dialog.page().getByRole('option', { name: 'Italiano' }).click()
          await dialog.getByLabel('Roles *').click()
          await dialog.page().getByRole('option', { name: 'Maintenance assistant' }).click()
          await dialog.page().keyboard.press('Escape')
          await dialog.getByRole('button', { name: 'Generate password' }).click()
        },
        to: 'users',
        among: ({ users }) => users,
      },
    ],
  },
  'items and documents': {
    as: people.admin,
    creations: [
      {
        at: '/items',
        by: ['Add'],
        title: 'New item',
        async fill(dialog) {
          await dialog.getByLabel('Name *').fill('Annex')
          await dialog.getByLabel('Type *').click()
          await dialog.page().getByRole('option', { name: 'Generic' }).click()
        },
        to: 'items',
        among: ({ items }) => items,
      },
      {
        at: '/items',
        by: ['Actions: Casteldoro depot', 'Clone branch'],
        title: 'Clone branch',
        fill: {},
        to: 'clone',
        among: ({ items }) => items.where(({ name }) => name === 'Casteldoro depot'),
      },
      {
        at: '/sku',
        by: ['Add'],
        title: 'New sku',
        async fill(dialog) {
          await dialog.getByLabel('Code *').fill('P99')
          await choose(dialog.getByLabel('Family'), 'Odds')
        },
        to: 'sku',
        among: ({ skus }) => skus,
      },
      {
        at: '/dctx/admin/documents',
        by: ['New document'],
        title: 'New document',
        async fill(dialog) {
          await dialog.getByRole('button', { name: 'Add language' }).click()
          await dialog.page().getByRole('menuitem', { name: 'English' }).click()
          await dialog.getByLabel('English *').fill('Plan')
          await choose(dialog.getByLabel('Items *'), 'Lathe TR-42')
          await choose(dialog.getByLabel('Tags'), 'Foundations')
          await dialog.getByRole('button', { name: 'Add version' }).click()
          await fillVersion(dialog)
        },
        to: 'documents',
        among: ({ documents }) => documents,
      },
      {
        at: '/dctx/admin/documents/53002?tab=VERSIONS',
        by: ['Add version'],
        title: 'Add version',
        fill: fillVersion,
        to: 'versions',
        among: ({ documents }) => documents.get(53_002).versionIds,
      },
    ],
  },
  'groups and their devices': {
    as: people.superAdmin,
    creations: [
      {
        at: '/super/groups',
        by: ['Add'],
        title: 'New group',
        fill: { 'Name *': 'Officine Altopasso', 'Vat number *': '09900990018' },
        to: 'groups',
        among: ({ groups }) => groups,
      },
      {
        at: '/super/beacons',
        by: ['Add'],
        title: 'New beacon',
        fill: { 'Name *': 'Gate 7', 'Major *': '4', 'Minor *': '2', 'UUID *': '6a1f0c52' },
        to: 'proximityBeacons',
        among: ({ beacons }) => beacons,
      },
      {
        at: '/super/sensorHubs',
        by: ['Add'],
        title: 'New hub',
        fill: { 'Serial *': 'HB-7', 'Version *': '2' },
        to: 'hubs',
        among: ({ hubs }) => hubs,
      },
    ],
  },
}

for (const [subject, { as, creations }] of Object.entries(tables)) {
  test(`what is new is stored once, though its answer and the look-up are lost: ${subject}`, async ({ page, platform, signIn }) => {
    const { address, records } = platform
    await signIn(as)
    for (const { at, by, title, fill, to, among } of creations) {
      await test.step(title, async () => {
        await page.goto(`${address}/vorkanta-app/#${typeof at === 'string' ? at : at(records)}`)
        for (const name of by)
          await page
            .getByRole(name === by[0] ? 'button' : 'menuitem', { name, exact: true })
            .first()
            .click()
        const dialog = page.getByRole('dialog', { name: title })
        if (typeof fill === 'function') await fill(dialog)
        else for (const [label, text] of Object.entries(fill)) await dialog.getByLabel(label, { exact: true }).fill(text)
        const count = [...among(records)].length

        const answerAgain = await loseAnswers(page, to)
        await dialog.getByRole('button', { name: 'Save' }).click()
        await expect(dialog.getByRole('alert')).toContainText('Try again: nothing is saved twice')
        await answerAgain()
        await dialog.getByRole('button', { name: 'Save' }).click()
        await expect(dialog).toBeHidden()
        expect([...among(records)]).toHaveLength(count + 1)
      })
    }
  })
}
