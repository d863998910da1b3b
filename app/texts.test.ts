import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { corePages } from './corePages'
import { appModules } from './modules'
import { texts as english } from './texts.en'
import { texts as italian } from './texts.it'

const sources = readdirSync('app', { recursive: true, encoding: 'utf8' })
  .filter(name => /\.(?:vue|ts)$/.test(name) && !/test\.ts$|gallery|\b(?:en|it)\.ts$/.test(name))
  .map(name => readFileSync(`app/${name}`, 'utf8'))

const named = (pattern: RegExp) => sources.flatMap(source => [...source.matchAll(pattern)].map(match => match[1]!))

/** Keys as the sources name them: in a look-up, in what the frames are given, and as titles of pages and menus. */
const used = new Set([
  ...named(/(?:(?<![\w.])\$?t|labelFor)\('([^']+)'[,)]/g),
  ...named(/ (?:search-label|add|close|action|text)="([a-z_]+)"/g),
  ...[...appModules, corePages].flatMap(({ pages, menu }) => [
    ...pages.filter(page => page.name !== 'gallery').flatMap(page => page.title?.label ?? []),
    ...menu.entries.map(entry => entry.label),
  ]),
])

it.each([
  ['English', english],
  ['Italian', italian],
])('has every text that a screen shows in %s', (_, texts) => {
  const all: Record<string, string> = texts
  expect(used.size).toBeGreaterThan(100)
  expect([...used].filter(key => !all[key])).toEqual([])
})

/** What may be a key: words in quotes, of a role's code the end, and members of objects. */
const words = new Set(named(/(?<=['"`{ ])([\w#.-]+)(?=['"`}:])/g).map(word => word.split('.').at(-1)))
/** What stands around the value in keys that are put together: `stage_${status}`. */
const frames = named(/`([\w-]*\$\{[^`]*\}[\w-]*)`/g)
  .map(text => text.replace(/\$\{.*\}/, ' ').split(' ') as [string, string])
  .filter(ends => ends.join(''))
const everything = sources.join('\n').toLowerCase()

const isNamed = (key: string) =>
  words.has(key)
  || frames.some(
    ([start, end]) =>
      key.length > start.length + end.length
      && key.startsWith(start)
      && key.endsWith(end)
      && everything.includes(key.slice(start.length, key.length - end.length).toLowerCase()),
  )

/** The server names them, in its refusals. */
const fromServer = ['customer_not_deactivatable', 'group_name', 'user_association_not_editable', 'user_not_deactivatable']

it('has no text that nothing shows', () => {
  expect(
    Object.keys({ ...english, ...italian })
      .filter(key => !isNamed(key))
      .sort(),
  ).toEqual(fromServer)
})

const tables = import.meta.glob<Record<string, string>>(
  ['./core/texts/{start.,}{en,it}.ts', './statistics/texts/*.ts', './modules/*/texts/*.ts'],
  { eager: true, import: 'default' },
)
it.each(['en', 'it'])('has each text once: %s', language => {
  const own = Object.entries(tables).filter(([file]) => file.endsWith(`${language}.ts`))
  expect(own.length).toBeGreaterThan(5)
  const keys = own.flatMap(([, table]) => Object.keys(table))
  expect(keys.filter((key, index) => keys.indexOf(key) < index)).toEqual([])
})
