import type { Page, Request } from '@playwright/test'
import type { Platform } from '../../platform/server.ts'
import { closeMessages, controls, flaws, layers, loads, look } from './inPage.ts'

export const pause = (duration: number) => new Promise(next => setTimeout(next, duration))

/** What an address asks for, whoever asks and for whichever record. */
export function nameOf({ pathname, searchParams }: URL) {
  const query = [...searchParams]
    .filter(([key]) => !['Authorization', 'ClientID', 'Accept-Language'].includes(key))
    .map(pair => pair.join('='))
  return [pathname.slice(1).replace(/\/\d+(?=\/|$)/g, '/:id'), ...query].join(' ')
}
export const isPicture = (request: string) => request.includes('/images/')

export const isData = (request: Request) =>
  request.method() === 'GET' && request.resourceType() !== 'document' && /^http(?!.*\/assets\/)/.test(request.url())

export class Tab {
  /** Uncaught exceptions since the last look. */
  faults: string[] = []
  /** Names of all that was asked for since the page was opened. */
  asked = new Set<string>()
  answers: string[] = []
  readonly page: Page
  readonly #program: string
  readonly #open = new Set<Request>()

  constructor(page: Page, { address }: Platform) {
    this.page = page
    this.#program = `${address}/vorkanta-app/`
    page.on('pageerror', error => this.faults.push(error.stack ?? error.message))
    // The framework catches what a component throws, and writes it here beside what the program has to report.
    page.on(
      'console',
      message =>
        message.type() === 'error' && /^(?:Type|Reference|Range|Syntax)Error/.test(message.text()) && this.faults.push(message.text()),
    )
    page.on('popup', popup => void popup.close())
    page.on('request', request => {
      this.#open.add(request)
      if (isData(request)) this.asked.add(nameOf(new URL(request.url())))
    })
    page.on('requestfailed', request => this.#open.delete(request))
    page.on('requestfinished', async request => {
      if (isData(request) && request.resourceType() !== 'image') {
        const response = await request.response().catch(() => undefined)
        this.answers.push((await response?.text().catch(() => '')) ?? '')
      }
      this.#open.delete(request)
    })
  }

  /** Waits until nothing more is on its way; what still loads 5 seconds after the last answer never ends. */
  async settled() {
    const latest = Date.now() + 20_000
    let quiet = 0
    for (let end = Date.now() + 5000; quiet < 3 && Date.now() < Math.min(end, latest);) {
      await pause(30)
      const isBusy = await this.page.evaluate(loads).catch(() => true)
      if (this.#open.size) end = Date.now() + 5000
      quiet = isBusy || this.#open.size ? 0 : quiet + 1
    }
    return { ...(await this.page.evaluate(look)), isEndless: quiet < 3 }
  }

  /** Opens an address within the running program, or with a fresh start of it. */
  async open(address: string, isFresh = false) {
    if (isFresh) await this.page.goto('about:blank')
    await this.page.evaluate(closeMessages)
    this.asked.clear()
    await this.page.goto(`${this.#program}#${address}`)
    return this.settled()
  }

  /** Leaves the page as a user would, through the menu; tells whether that worked. */
  async leave() {
    const nav = this.page.getByRole('navigation')
    const here = await this.page.evaluate(() => location.hash)
    const link = nav.locator(`a[href]:visible:not([href=${JSON.stringify(here)}])`).first()
    for (let folded = 0; folded < 3 && !(await link.count()); folded++) {
      const menu = nav.locator('button[aria-expanded=false]:visible').first()
      if (!(await menu.count())) break
      await menu.click()
      await this.settled()
    }
    // Some people's menu has but one entry.
    if (!(await link.count())) return !(await this.open('/informations')).isBlank
    await link.click({ timeout: 5000 }).catch(() => undefined)
    const { address, isBlank } = await this.settled()
    return address !== here.slice(1) && !isBlank
  }

  /** What is wrong with texts and layout, and still is a moment later. */
  async flaws() {
    const data = this.answers.join()
    const found = await this.page.evaluate(flaws, data)
    if (!found.length) return []
    await pause(500)
    const lasting = await this.page.evaluate(flaws, data)
    return found.filter(flaw => lasting.includes(flaw))
  }

  /** Closes all menus and dialogs. */
  async clear() {
    for (let attempt = 0; attempt < 6; attempt++) {
      const open = await this.page.evaluate(layers)
      if (!open) return
      await this.page.keyboard.press('Escape')
      for (let wait = 0; wait < 10 && (await this.page.evaluate(layers)) === open; wait++) await pause(50)
      // A dialog stays open at that.
      if ((await this.page.evaluate(layers)) === open) await this.page.evaluate(controls, { place: 'none', pressed: 'Close' })
    }
  }
}
