import { readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'

interface Licence {
  name: string
  version: string
  identifier?: string
  text?: string
}
interface LockFile {
  packages: Record<string, { version: string; license?: string; dependencies?: object; devDependencies?: object }>
}

/** Shipped packages without code, which Vite doesn't list. */
const withoutCode = ['@fontsource-variable/public-sans']
/** Packages whose published file contains their dependencies. */
const bundles = ['mqtt']
/** Texts in `licences/` that packages should contain: their own, or that of code inside them. */
const missing: Partial<Record<string, string>> = {
  '@zxcvbn-ts/core': 'zxcvbn.txt',
  '@zxcvbn-ts/language-common': 'zxcvbn.txt',
  'pdfjs-dist': 'core-js.txt',
  'zxing-wasm': 'zxing-cpp.txt',
}

const readJson = async <Content>(path: string) => JSON.parse(await readFile(path, 'utf8')) as Content
const folderOf = (name: string) => `node_modules/${name}`

/** All licences and notices of a package. Nested packages have entries of their own. */
async function readTexts(folder: string, name: string) {
  const files = (await readdir(folder, { recursive: true, withFileTypes: true }))
    .filter(entry => entry.isFile() && /^(?:licen[cs]e|copying|notice|third.party)[^.]*(?:\.md|\.txt)?$/i.test(entry.name))
    .map(entry => join(entry.parentPath, entry.name))
    .filter(path => !/[\\/](?:src|node_modules)[\\/]/.test(path.slice(folder.length)))
  if (missing[name]) files.unshift(join(import.meta.dirname, 'licences', missing[name]))
  else if (!files.some(path => /^(?:licen[cs]e|copying)/i.test(basename(path))))
    throw new Error(`Add the licence of ${name} in scripts/licences.ts.`)
  const texts = await Promise.all(files.map(path => readFile(path, 'utf8')))
  return texts.map(text => text.trim()).join('\n\n')
}

/** Completes Vite's lists of the shipped packages, in which notices and some licences are missing, and joins them. */
export async function writeLicences(dist: string) {
  const { packages } = await readJson<LockFile>('package-lock.json')
  const [path, ofPage] = [join(dist, 'licenses.json'), join(dist, 'ar', 'licenses.json')]
  const listed = [...(await readJson<Licence[]>(path)), ...(await readJson<Licence[]>(ofPage))]
  const misplaced = listed.find(({ name }) => name in packages['']!.devDependencies!)
  if (misplaced) throw new Error(`${misplaced.name} is shipped, so it has to be one of the "dependencies" in package.json.`)

  const bundled = new Set(bundles.map(folderOf))
  for (const folder of bundled) Object.keys(packages[folder]!.dependencies ?? {}).forEach(name => bundled.add(folderOf(name)))
  const folders = listed.map(({ name, version }) =>
    Object.keys(packages).find(folder => folder.endsWith(folderOf(name)) && packages[folder]!.version === version)!,
  )

  const licences = [...new Set([...folders, ...bundled, ...withoutCode.map(folderOf)])].map(async (folder): Promise<Licence> => {
    const name = folder.split('node_modules/').at(-1)!
    return { name, version: packages[folder]!.version, identifier: packages[folder]!.license, text: await readTexts(folder, name) }
  })
  await writeFile(path, JSON.stringify(await Promise.all(licences), null, 2))
  await rm(ofPage)
}
