/*
 * Builds benchmark pages into a fresh temporary directory, adds the data files beside them as
 * JSON, and serves it all with Vite's preview server. The caller gets the address and a `stop`
 * that it has to call, since that both closes the server and deletes the directory.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'

/** Builds the pages of a benchmark with the program's build settings, and serves them together with data files. */
export async function servePages(folder: string, pages: string[], data: Record<string, unknown> = {}) {
  const outDir = await mkdtemp(join(tmpdir(), 'bench-'))
  await build({
    root: folder,
    logLevel: 'error',
    configFile: 'vite.config.ts',
    build: { outDir, emptyOutDir: true, rolldownOptions: { input: pages.map(page => join(folder, page)) } },
  })
  // Follows the build, because `emptyOutDir` would delete files written earlier.
  for (const [name, content] of Object.entries(data)) await writeFile(join(outDir, name), JSON.stringify(content))
  // Port 0 lets the system choose a free port, so the address is known only once the server
  // listens.
  const server = await preview({
    root: folder,
    configFile: false,
    logLevel: 'error',
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
  const address = server.resolvedUrls?.local[0]
  if (!address) throw new Error('The pages of the measurement are not served')
  return {
    address,
    stop: async () => {
      await server.close()
      await rm(outDir, { recursive: true })
    },
  }
}
