import { build } from './build.ts'
import { run } from './shell.ts'

const steps: [string, () => Promise<void>][] = [
  ['Types', () => run('vue-tsc', ['--noEmit'])],
  ['Lint', () => run('eslint', ['.', '--max-warnings', '0'])],
  ['Unit tests', () => run('vitest', ['run'])],
  ['Build', build],
  ['Browser tests', () => run('playwright', ['test'])],
]

for (const [name, check] of steps) {
  console.log(`\n— ${name}`)
  await check()
}
