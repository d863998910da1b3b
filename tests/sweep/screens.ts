import { globSync } from 'node:fs'
import { resolve } from 'node:path'
import { runnerImport } from 'vite'
import { userTypes } from '../../app/core/constants.ts'
import type { AppModule, Page as Screen } from '../../app/core/pages/pages.ts'
import { accounts } from '../../platform/demo/accounts.ts'
import type { Platform } from '../../platform/server.ts'

export type { Screen }

const root = resolve(import.meta.dirname, '../..')

/** A table of pages as the built program reads it, only without the code of the views. */
async function read<Module>(file: string) {
  const { module } = await runnerImport<Module>(resolve(root, file), {
    root,
    configFile: false,
    logLevel: 'error',
    resolve: { alias: { '@': resolve(root, 'app') } },
    plugins: [
      {
        name: 'only-the-table',
        enforce: 'pre',
        load: id => (id.endsWith('.vue') ? 'export default {}' : undefined),
        transform: code => code.replaceAll('import.meta.env.DEV', 'false'),
      },
    ],
  })
  return module
}
const { corePages } = await read<{ corePages: AppModule }>('app/corePages.ts')
const modules = await Promise.all(
  globSync('app/modules/*/module.ts', { cwd: root })
    .sort()
    .map(file => read<{ default: AppModule }>(file)),
)
export const screens = [corePages, ...modules.map(module => module.default)].flatMap(module => module.pages).filter(screen => screen.view)

export const shapeOf = (path: string) => path.replace(/:\w+/g, ':')
export const isAt = ({ path }: Screen, address: string) =>
  new RegExp(`^${shapeOf(path).replaceAll(':', '[^/]+')}$`).test(address.split('?')[0]!)
/** The same code, for the same kind of records. */
export const isAlike = (screen: Screen) => (other: Screen) => other.view === screen.view

/** The frame around the pages is swept together with the first page that it holds. */
export const isFirst = (screen: Screen) => !screen.shell || screens.find(({ shell }) => shell === screen.shell) === screen
/** The same page in another role needn't be spoiled again. */
export const isRepeated = (screen: Screen) => screen.role !== undefined && screens.find(isAlike(screen)) !== screen

const fits = (role: string, permission: string) =>
  role.endsWith(`.${permission}`) || role.startsWith(permission) || (role === userTypes.ADMIN && permission.startsWith('ADMIN'))

/** Those who are most likely to enter a page, and among them first the accounts of the demonstration. */
export function peopleFor({ shell, only }: Screen, { records }: Platform) {
  const rank = ({ roles, email }: { roles: readonly string[]; email: string }) => {
    const isStaff = roles.some(role => fits(role, 'SUPER') || fits(role, 'SALES'))
    const mayEnter = !only || only.some(permission => roles.some(role => fits(role, permission)))
    const place = accounts.findIndex(account => account.email === email)
    return (isStaff === (shell === 'super') ? 0 : 2000) + (mayEnter ? 0 : 1000) + (place < 0 ? 100 : place)
  }
  const users = records.users.where(user => !user.accountDeactivated && !user.accountLocked)
  return users
    .toSorted((a, b) => rank(a) - rank(b))
    .slice(0, 3)
    .map(user => user.email)
}
