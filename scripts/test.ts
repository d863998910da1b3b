/*
 * Runs the checks one after another, with the build ahead of the browser tests. `run` ends the
 * whole process when a command fails, so the later steps don't start.
 */
import { build } from './build.ts'
import { run } from './shell.ts'

const steps: [string, () => Promise<unknown>][] = [
  [
    'Types and lint',
    () =>
      Promise.all([
        run('vue-tsc', ['--noEmit']),
        // Checks the program again with only the features of the oldest supported browsers.
        run('vue-tsc', ['--noEmit', '--project', 'app']),
        run('vue-tsc', ['--noEmit', '--project', 'ar']),
        run('eslint', ['.', '--max-warnings', '0', '--concurrency', '3']),
        run('prettier', ['--check', '--log-level', 'warn', '**/*.ts']),
      ]),
  ],
  ['Unit tests', () => run('vitest', ['run'])],
  ['Build', build],
  ['Browser tests', () => run('playwright', ['test'])],
]

// Awaiting each check keeps its output below its own heading.
for (const [name, check] of steps) {
  console.log(`\n— ${name}`)
  await check()
}
