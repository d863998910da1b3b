import { build } from './build.ts'
import { run } from './shell.ts'

const steps: [string, () => Promise<unknown>][] = [
  // The program itself once more, by what its oldest browsers know.
  ['Types', () => Promise.all([run('vue-tsc', ['--noEmit']), run('vue-tsc', ['--noEmit', '--project', 'app']), run('vue-tsc', ['--noEmit', '--project', 'ar'])])],
  ['Lint', () => run('eslint', ['.', '--max-warnings', '0'])],
  ['Unit tests', () => run('vitest', ['run'])],
  ['Build', build],
  ['Browser tests', () => run('playwright', ['test'])],
]

for (const [name, check] of steps) {
  console.log(`\n— ${name}`)
  await check()
}
