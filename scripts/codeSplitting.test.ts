// @vitest-environment node
import { expect, it } from 'vitest'
import { chunkNameOf } from './codeSplitting.ts'

/** Importers of each file; a star marks dynamic imports. */
const importers: Record<string, string[]> = {
  'app/shell/MainShell.vue': ['*app/main.ts'],
  'app/users/UsersPage.vue': ['*app/corePages.ts'],
  'app/modules/prd/LinesPage.vue': ['*app/modules/prd/module.ts'],
  'app/modules/prd/LineTab.vue': ['*app/modules/prd/module.ts'],
  'app/users/UserDialog.vue': ['*app/users/userModal.ts'],
  'app/items/ItemDialog.vue': ['*app/items/itemModal.ts'],
  'app/texts.en.ts': ['*app/main.ts'],
  'lib/mqtt.js': ['*app/feed.ts'],
}

// Each row names the expected chunk, the static importers of the tested module and, where its own
// path matters, that path. For example, `UserDialog.vue` is the only view that leads to the part
// of a dialog. It lies in `app/users/` and isn't a page, so the result is `users-dialogs`.
it.each<[what: string, chunk: string | null, users: string[], id?: string]>([
  ['what everybody needs', 'frame', ['app/shell/MainShell.vue', 'app/users/UsersPage.vue']],
  ['what texts share with a page', 'frame', ['app/texts.en.ts', 'app/users/UsersPage.vue']],
  ['the texts of one language', null, ['app/texts.en.ts']],
  ['the part of a page', 'users', ['app/users/UsersPage.vue', 'app/users/UserDialog.vue']],
  ["the part of a module's page", 'prd', ['app/modules/prd/LinesPage.vue']],
  ['what pages of two features share', 'widgets', ['app/users/UsersPage.vue', 'app/modules/prd/LinesPage.vue']],
  // Otherwise the dialog would load all pages of the other feature.
  ["what a page shares with another feature's dialog", 'widgets', ['app/users/UsersPage.vue', 'app/items/ItemDialog.vue']],
  ['the part of a dialog', 'users-dialogs', ['app/users/UserDialog.vue']],
  ['what dialogs share', 'dialogs', ['app/users/UserDialog.vue', 'app/items/ItemDialog.vue']],
  ['what a module offers to other pages', 'offers-dialogs', ['app/modules/prd/LineTab.vue']],
  ['a library fetched by itself', null, ['lib/mqtt.js']],
  [
    "what a module shares with another's page",
    'prd-shared',
    ['app/users/UsersPage.vue', 'app/modules/prd/LinesPage.vue'],
    'app/modules/prd/shared/part.ts',
  ],
])('%s is in the chunk %s', (_, chunk, users, id = 'app/part.ts') => {
  // The tested module joins the table under its own path, so the walk starts there and climbs
  // through `users`.
  const graph = { [id]: users, ...importers }
  const getModuleInfo = (id: string) => {
    // Ids carry a leading slash, which the pattern for `/app/` needs, but the keys have none.
    // Files without an entry, such as `app/main.ts`, get no importers, which ends the walk.
    const all = graph[id.replace(/^\//, '') as keyof typeof graph] ?? []
    return {
      importers: all.filter(user => !user.startsWith('*')).map(user => `/${user}`),
      dynamicImporters: all.filter(user => user.startsWith('*')).map(user => `/${user.slice(1)}`),
    }
  }
  // The cast is enough because `chunkNameOf` calls nothing but `getModuleInfo` on its context.
  expect(chunkNameOf(`/${id}`, { getModuleInfo } as never)).toBe(chunk)
})
