import { build } from './build.ts'
import { run } from './shell.ts'

/** Lets every page bear a bad day; `npm run sweep -- -g /users` visits those whose address holds the text. */
await build()
await run('playwright', ['test', '--config', 'tests/sweep/playwright.config.ts', ...process.argv.slice(2)])
