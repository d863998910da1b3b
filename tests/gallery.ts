import { spawnSync } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startPlatform } from '../platform/server.ts'
import { test as base } from './support.ts'

/** For widgets that no page shows in all their states: runs on the program with its gallery, which users don't get. */
export const test = base.extend<object, { gallery: string }>({
  gallery: [
    // The test runner reads from this pattern what the fixture needs.
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      const program = await mkdtemp(join(tmpdir(), 'gallery-'))
      // Each worker may build its own at the same time, hence no lock.
      const built = spawnSync(
        'vite',
        ['build', '--mode', 'development', '--outDir', program, '--emptyOutDir', '--logLevel', 'error', '--bypass-lock'],
        {
          env: { ...process.env, NODE_ENV: 'development' },
          encoding: 'utf8',
          shell: process.platform === 'win32',
        },
      )
      if (built.status !== 0) throw new Error(built.stderr)
      await use(program)
      await rm(program, { recursive: true })
    },
    { scope: 'worker' },
  ],

  // Samples are labelled in plain words.
  provokes: /^No text for/,

  platform: async ({ gallery }, use) => {
    const platform = await startPlatform({ program: gallery })
    await use(platform)
    await platform.stop()
  },
})
