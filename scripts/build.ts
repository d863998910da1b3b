import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import { run } from './shell.ts'

/** Pictures and fonts are compressed as they are. */
const compressible = /\.(?:html|js|css|svg|json|wasm)$/

/** Lays a compressed copy beside each file, for the web server to send. */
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

/** The bundler lists the licences of all code; those of the fonts come on top. */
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
