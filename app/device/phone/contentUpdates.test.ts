/*
 * Checks the content update from descriptor to installed snapshot, with real files in a temporary
 * folder as the server and maps in memory as the phone. A test writes a build, creates the phone
 * from it, changes the hosted files and then calls `configure`, `fetch` and `install` in this
 * order. Requested files and shown snapshots are recorded, so a test can also prove that nothing
 * happened.
 */
import type { ContentStore } from './contentUpdates'
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { copyForPhone, describeContent } from '../../../scripts/describeContent'
import { createContentUpdates } from './contentUpdates'

const serverPath = 'https://server.example'
const descriptorUrl = `${serverPath}/vorkanta-app/chcp.json`

let hosted: string
beforeEach(() => {
  hosted = mkdtempSync(join(tmpdir(), 'hosted-'))
})
afterEach(() => rmSync(hosted, { recursive: true }))

/** Writes a build, as deployed on the server or packaged in the app. */
function build(files: Record<string, string>, when: string) {
  // Adds and overwrites files but deletes none; those of an earlier build stay hosted.
  for (const [file, text] of Object.entries(files)) {
    mkdirSync(dirname(join(hosted, file)), { recursive: true })
    writeFileSync(join(hosted, file), text)
  }
  describeContent(hosted, { serverPath }, new Date(when))
}

const bytes = (text: string) => new TextEncoder().encode(text).buffer

/** A phone whose app contains the current build. */
function createPhone(installed: string[], build = 10304) {
  // Copied when the phone is created, so later builds don't reach it. The files must already be
  // hosted, since reading a missing one throws.
  const content = new Map(installed.map(file => [file, readFileSync(join(hosted, file), 'utf8')]))
  const snapshot = new Map<string, string>()
  const downloads: string[] = []
  const shown: Map<string, string>[] = []
  const store: ContentStore = {
    appBuild: () => Promise.resolve(build),
    readInstalled: file => Promise.resolve(content.has(file) ? bytes(content.get(file)!) : undefined),
    download(address) {
      // Cuts off the content's base address, which leaves a path within the hosted folder, such as
      // `assets/app-2.js`.
      const file = address.slice(`${serverPath}/vorkanta-app/`.length)
      downloads.push(file)
      return Promise.resolve(bytes(readFileSync(join(hosted, file), 'utf8')))
    },
    startSnapshot: () => Promise.resolve('1'),
    write: (_, file, data) => Promise.resolve(void snapshot.set(file, new TextDecoder().decode(data))),
    show: () => Promise.resolve(void shown.push(snapshot)),
  }
  return { updates: createContentUpdates(store), downloads, shown }
}

const packaged = ['chcp.json', 'index.html', 'assets/app-1.js', 'assets/logo.svg', 'settings.json']

function buildTwice() {
  const common = { 'assets/logo.svg': '<svg/>', 'settings.json': '{"isDemo":false}' }
  build({ ...common, 'index.html': 'app-1.js', 'assets/app-1.js': 'one' }, '2020-09-29T14:53:38Z')
  const phone = createPhone(packaged)
  // Otherwise the old script would still be in the folder when the second build is described.
  rmSync(join(hosted, 'assets/app-1.js'))
  build({ ...common, 'index.html': 'app-2.js', 'assets/app-2.js': 'two', 'settings.json': '{"isDemo":true}' }, '2020-09-30T08:00:00Z')
  return phone
}

function changeHosted(file: string, change: (text: string) => string) {
  const path = join(hosted, file)
  writeFileSync(path, change(readFileSync(path, 'utf8')))
}

it('downloads changed files, and keeps the settings of the app', async () => {
  const { updates, downloads, shown } = buildTwice()
  await updates.configure({ descriptorUrl, serverPath })
  expect(await updates.fetch()).toBe('downloaded')
  // The logo is unchanged, so the phone's own copy is used; `settings.json` did change on the
  // server, but isn't requested.
  expect(downloads.sort()).toEqual(['assets/app-2.js', 'chcp.json', 'chcp.manifest', 'index.html'])
  expect(shown).toEqual([])

  expect(await updates.install()).toBe('installed')
  // A snapshot replaces the whole content, so it must also contain the files that weren't
  // downloaded. The build time appears in `chcp.json` with dots, 08:00:00 as `08.00.00`.
  expect(Object.fromEntries(shown[0]!)).toEqual({
    'index.html': 'app-2.js',
    'assets/app-2.js': 'two',
    'assets/logo.svg': '<svg/>',
    'settings.json': '{"isDemo":false}',
    'chcp.json': expect.stringContaining('2020.09.30-08.00.00'),
    'chcp.manifest': expect.stringContaining('assets/app-2.js'),
  })
})

it('reports why there is nothing to download', async () => {
  build({ 'index.html': 'one' }, '2020-09-29T14:53:38Z')
  const answerTo = async ({ updates }: ReturnType<typeof createPhone>) => {
    await updates.configure({ descriptorUrl, serverPath })
    return [await updates.fetch(), await updates.install()]
  }
  expect(await answerTo(createPhone(['chcp.json']))).toEqual(['nothingToUpdate', 'nothingToInstall'])
  expect(await answerTo(createPhone([]))).toEqual(['noLocalDescriptor', 'nothingToInstall'])
  // Created before the next build, so it keeps the older descriptor. Its app build is one below
  // the 10304 of the other phones, which is too low for the new content.
  const older = createPhone(['chcp.json'], 10303)
  // The files stay the same; the new time alone makes this a newer release.
  build({}, '2020-09-30T08:00:00Z')
  expect(await answerTo(older)).toEqual(['buildTooLow', 'nothingToInstall'])
})

// Each row changes one hosted file after the build. `${serverPath}.org` still begins with the
// right server, so comparing only the start of the address would accept it, and `%2e%2e/` is `../`
// once decoded.
it.each([
  ['a changed script', 'assets/app-2.js', (text: string) => `${text} and more`],
  ['content without encryption', 'chcp.json', (text: string) => text.replace('https:', 'http:')],
  ['content of another server', 'chcp.json', (text: string) => text.replace(serverPath, `${serverPath}.org`)],
  ['a file outside its folder', 'chcp.manifest', (text: string) => text.replace('assets/app-2.js', 'assets/../../app-2.js')],
  ['an encoded way out', 'chcp.manifest', (text: string) => text.replace('assets/', '%2e%2e/')],
  ['a manifest of another kind', 'chcp.manifest', () => '{}'],
])('installs nothing after %s', async (_, file, change) => {
  const { updates, shown } = buildTwice()
  changeHosted(file, change)
  await updates.configure({ descriptorUrl, serverPath })
  // The message has to begin with one of these words, so an unrelated error, such as a missing
  // file, fails the test.
  await expect(updates.fetch()).rejects.toThrow(/^(Hash|Address|chcp)/)
  expect(await updates.install()).toBe('nothingToInstall')
  expect(shown).toEqual([])
})

// The first address is on another server than `serverPath`; the second matches it but lacks
// encryption. Both are refused before any request.
it.each([
  ['https://other.example/chcp.json', serverPath],
  ['http://server.example/chcp.json', 'http://server.example'],
])('does not ask %s for the descriptor', async (address, server) => {
  const { updates, downloads } = buildTwice()
  await updates.configure({ descriptorUrl: address, serverPath: server })
  await expect(updates.fetch()).rejects.toThrow('Address')
  expect(downloads).toEqual([])
})

it('packages the files in the manifest, without the compressed copies for web servers', () => {
  build(
    { 'index.html': 'one', 'index.html.br': 'one', 'assets/app-1.js': 'one', 'assets/app-1.js.gz': 'one', 'settings.json': '{}' },
    '2020-09-29T14:53:38Z',
  )
  const phone = mkdtempSync(join(tmpdir(), 'phone-'))
  copyForPhone(hosted, phone)
  const listed = (JSON.parse(readFileSync(join(phone, 'chcp.manifest'), 'utf8')) as { file: string }[]).map(({ file }) => file)
  // The recursive listing also returns the folder `assets` itself, which the manifest doesn't
  // list.
  const packed = readdirSync(phone, { recursive: true, encoding: 'utf8' }).filter(file => file !== 'assets')
  rmSync(phone, { recursive: true })
  // The three added names must not be in the manifest as well: a name listed twice would make the
  // arrays differ.
  expect(packed.sort()).toEqual([...listed, 'chcp.json', 'chcp.manifest', 'settings.json'].sort())
})
