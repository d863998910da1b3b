import { readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { findPackageJSON } from 'node:module'
import { basename, dirname, join, resolve } from 'node:path'

interface Package {
  name: string
  version: string
  license?: string
  dependencies?: object
  devDependencies?: object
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
const readPackage = async (folder: string) => readJson<Package>(join(folder, 'package.json'))
/** Of the version that the package in the folder `user` gets. */
const folderOf = (name: string, user = '.') => dirname(findPackageJSON(name, resolve(user, 'package.json'))!)

/** All licences and notices of a package. Nested packages have entries of their own. */
async function readTexts(folder: string, name: string) {
  const files = (await readdir(folder, { recursive: true, withFileTypes: true }))
    .filter(entry => entry.isFile() && /^(?:licen[cs]e|copying|notice|third.party)[^.]*(?:\.md|\.txt)?$/i.test(entry.name))
    .map(entry => join(entry.parentPath, entry.name))
    .filter(path => !path.slice(folder.length).includes('node_modules'))
  if (missing[name]) files.unshift(join(import.meta.dirname, 'licences', missing[name]))
  else if (!files.some(path => /^(?:licen[cs]e|copying)/i.test(basename(path))))
    throw new Error(`Add the licence of ${name} in scripts/licences.ts.`)
  const texts = await Promise.all(files.map(path => readFile(path, 'utf8')))
  return texts.map(text => text.trim()).join('\n\n')
}

/** Completes Vite's lists of the shipped packages, in which notices and some licences are missing, and joins them. */
export async function writeLicences(dist: string) {
  const [path, ofPage] = [join(dist, 'licenses.json'), join(dist, 'ar', 'licenses.json')]
  const listed = [...(await readJson<Package[]>(path)), ...(await readJson<Package[]>(ofPage))]
  const { devDependencies } = await readPackage('.')
  const misplaced = listed.find(({ name }) => name in devDependencies!)
  if (misplaced) throw new Error(`${misplaced.name} is shipped, so it has to be one of the "dependencies" in package.json.`)

  const { packages } = await readJson<{ packages: Record<string, Package> }>('package-lock.json')
  const folders = listed.map(({ name, version }) =>
    resolve(Object.keys(packages).find(folder => folder.endsWith(`node_modules/${name}`) && packages[folder]!.version === version)!),
  )
  const bundled = new Set(bundles.map(name => folderOf(name)))
  for (const folder of bundled) for (const name in (await readPackage(folder)).dependencies) bundled.add(folderOf(name, folder))

  const licences = [...new Set([...folders, ...bundled, ...withoutCode.map(name => folderOf(name))])].map(async folder => {
    const { name, version, license: identifier } = await readPackage(folder)
    return { name, version, identifier, text: await readTexts(folder, name) }
  })
  await writeFile(path, JSON.stringify(await Promise.all(licences), null, 2))
  await rm(ofPage)
}
