import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

/** Complete browsers. */
export const wholeBrowsers = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
/** The headless shell is preferred, since it is a third faster. */
const anyBrowser = ['chromium-headless-shell', ...wholeBrowsers]

function isProgram(path: string) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

function onPath(names: string[]) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap(name => folders.map(folder => join(folder, name))).find(isProgram)
}

/** Path of a browser: `BROWSER_PATH`, an installed one, or one that is installed now (as root on Debian). */
export function findBrowser(names = anyBrowser): string {
  const found = process.env.BROWSER_PATH ?? onPath(names)
  if (found) return found

  if (process.getuid?.() === 0 && isProgram('/usr/bin/apt-get')) {
    console.log('Installing a browser ...')
    const options = { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } } as const
    execFileSync('apt-get', ['update', '-qq'], options)
    execFileSync('apt-get', ['install', '-y', '-qq', names[0]!, 'fonts-liberation'], options)
    const installed = onPath(names)
    if (installed) return installed
  }
  throw new Error('Chromium or Chrome is needed. Install one, or name it in BROWSER_PATH.')
}
