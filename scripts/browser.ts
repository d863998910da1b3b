import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

// The one without a window comes first: the tests take a third less time in it.
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

function isProgram(path: string) {
  try {
    accessSync(path, constants.X_OK)
    return true
  }
  catch {
    return false
  }
}

const onPath = () => (process.env.PATH ?? '').split(delimiter).flatMap(folder => names.map(name => join(folder, name))).find(isProgram)

/** The browser for the tests: the one in `BROWSER_PATH`, one on the machine, or one installed from the system's packages. */
export function findBrowser(): string {
  const found = process.env.BROWSER_PATH ?? onPath()
  if (found) return found

  if (process.getuid?.() === 0 && isProgram('/usr/bin/apt-get')) {
    console.log('Installing a browser for the tests ...')
    const options = { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } } as const
    execFileSync('apt-get', ['update', '-qq'], options)
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell', 'fonts-liberation'], options)
    const installed = onPath()
    if (installed) return installed
  }
  throw new Error('The browser tests need Chromium or Chrome. Install one, or name it in BROWSER_PATH.')
}
