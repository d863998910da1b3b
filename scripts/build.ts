/*
 * Builds the program and then the page of `ar`, joins their licence lists, and puts Brotli and
 * gzip copies beside the text files in `dist`. `writeLicences` needs the lists of both builds, and
 * `compress` comes last so that the copies match the final files.
 */
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import { writeLicences } from './licences.ts'
import { run } from './shell.ts'

/** Images and fonts are already compressed. */
const compressible = /\.(?:html|js|css|svg|json|wasm)$/

/** Creates compressed copies of the files for the web server. */
export async function compress(folder: string) {
  // Names ending in `.br` or `.gz` don't match the pattern, so copies aren't compressed again.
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

export async function build() {
  await run('vite', ['build', '--logLevel', 'warn'])
  await run('vite', ['build', '--logLevel', 'warn', '--config', 'ar/vite.config.ts'])
  await writeLicences('dist')
  await compress('dist')
}

if (import.meta.main) await build()
