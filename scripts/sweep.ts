import { build } from './build.ts'
import { run } from './shell.ts'

/** Tests all pages with failing servers, long names, narrow screens and other languages. `npm run sweep -- -g /users` tests one page. */
await build()
// An address selects its own page only, not all whose address contains it.
const options = process.argv
  .slice(2)
  .map((option, index, all) => (all[index - 1] === '-g' && option.startsWith('/') ? `\\s${option}(?!\\S)` : option))
await run('playwright', ['test', '--config', 'tests/sweep/playwright.config.ts', ...options])
