import { build } from './build.ts'
import { run } from './shell.ts'

/** Tests all pages with failing servers, long names, narrow screens and other languages. `npm run sweep -- -g /users` tests the matching ones. */
await build()
await run('playwright', ['test', '--config', 'tests/sweep/playwright.config.ts', ...process.argv.slice(2)])
