import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import { run } from './shell.ts'

/** Images and fonts are already compressed. */
const compressible = /\.(?:html|js|css|svg|json|wasm)$/

/** Creates compressed copies of the files for the web server. */
export async function compress(folder: string) {
  const files = await readdir(folder, { recursive: true })
  await Promise.all(
    files
      .filter(name => compressible.test(name))
      .map(async name => {
        const path = join(folder, name)
        const content = await readFile(path)
        await writeFile(`${path}.br`, await promisify(brotliCompress)(content))
        await writeFile(`${path}.gz`, await promisify(gzip)(content, { level: 9 }))
      }),
  )
}

/** Vite collects the licences of code only, so the font's is added. */
async function addFontLicence(path: string) {
  const name = '@fontsource-variable/public-sans'
  const read = async (file: string) => readFile(join('node_modules', name, file), 'utf8')
  const { version, license: identifier } = JSON.parse(await read('package.json')) as { version: string; license: string }
  const listed = JSON.parse(await readFile(path, 'utf8')) as object[]
  await writeFile(path, JSON.stringify([...listed, { name, version, identifier, text: await read('LICENSE') }], null, 2))
}

export async function build() {
  await run('vite', ['build', '--logLevel', 'warn'])
  await run('vite', ['build', '--logLevel', 'warn', '--config', 'ar/vite.config.ts'])
  await addFontLicence('dist/licenses.json')
  await compress('dist')
}

if (import.meta.main) await build()
