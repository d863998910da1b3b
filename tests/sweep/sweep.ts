import type { BrowserContext, BrowserContextOptions, Route } from '@playwright/test'
import type { Platform } from '../../platform/server.ts'
import { expect, people, test as base } from '../support.ts'
import { addressesOf, openAll, share } from './exploring.ts'
import { layers } from './inPage.ts'
import { isAlike, isFirst, isRepeated, peopleFor, type Screen, screens } from './screens.ts'
import { isData, isPicture, nameOf, pause, Tab } from './Tab.ts'

/**
 * Visits every page of the program's own table and looks how it bears spoiled and late answers, markup in names,
 * narrow windows and both languages. A new page is swept as soon as it has a view: nothing here has to be told of it.
 * A finding says which request it concerns, what happened, and in brackets under which circumstances.
 */

const markup = '<img src=x onerror="window.pwned=1"><b>x</b>'

const spoils: Record<string, (route: Route) => Promise<void>> = {
  '500': route => route.fulfill({ status: 500, json: { code: 1, message: 'Broken' } }),
  'cut': route => route.abort('connectionreset'),
  '502 with a page': route => route.fulfill({ status: 502, contentType: 'text/html', body: '<html><h1>Bad gateway</h1></html>' }),
  'empty': route => route.fulfill({ status: 200, body: '' }),
  'null': route => route.fulfill({ status: 200, contentType: 'application/json', body: 'null' }),
  async '{}'(route) {
    const answer = (await (await route.fetch()).json().catch(() => ({}))) as object
    // A server may leave an empty list out of the answer that wraps it.
    const isWrapper = Object.keys(answer).filter(name => name !== 'paginationInfo').length < 2
    await route.fulfill({ status: 200, json: isWrapper ? null : {} })
  },
  '403 with markup': route => route.fulfill({ status: 403, json: { code: 30, message: markup } }),
}

/** Writes markup into all that people have written. */
function nameWithMarkup(record: object) {
  for (const [key, value] of Object.entries(record)) {
    if (typeof value === 'string' && /name$|title|description|notes|label|summary/i.test(key) && key !== 'username')
      Object.assign(record, { [key]: markup })
    else if (typeof value === 'object' && value !== null && !Buffer.isBuffer(value)) nameWithMarkup(value)
  }
}

/** On a bad day there is no stage of an order that doesn't wait for help. */
function askForHelp({ records: { orders, productions, requests } }: Platform) {
  const request = requests.first(({ kind, currentStatus }) => kind === 'production-order' && currentStatus === 'PENDING')!
  for (const { orderId, stages } of productions.where(({ orderId }) => orderId !== null)) {
    for (const stage of stages) requests.add({ ...request, id: undefined, itemId: orders.get(orderId!).itemId, instanceStageId: stage.id })
  }
}

/** The first line that one of two texts of a page has alone. */
function difference(whole: string, seen: string) {
  const [before, now] = [whole.split('\n'), seen.split('\n')]
  const line = [...before.filter(line => !now.includes(line)), ...now.filter(line => !before.includes(line))][0]
  return line === undefined ? 'in another order' : `"${line.slice(0, 60)}"`
}

const test = base.extend<{ openTab: (options?: BrowserContextOptions) => Promise<Tab> }>({
  /** Each in a window of its own: what lies behind another one isn't drawn. */
  openTab: async ({ browser, platform }, use) => {
    const windows: BrowserContext[] = []
    await use(async options => {
      const window = await browser.newContext(options)
      windows.push(window)
      // Only one window of a user can be called; the others would complain.
      await window.routeWebSocket(/socket\.io/, socket => {
        const server = socket.connectToServer()
        server.onMessage(message => socket.send(String(message).replace(/login_error|forceDisconnection/, 'login_successful')))
      })
      await window.addInitScript(() => {
        // Nothing is fetched ahead, which would take longer than the checks.
        globalThis.requestIdleCallback = () => 0
        // Only a user's own click may do that.
        Element.prototype.requestFullscreen = () => Promise.resolve()
      })
      return new Tab(await window.newPage(), platform)
    })
    await Promise.all(windows.map(window => window.close()))
  },
})

// The program's own policy would keep markup from doing harm, and so from being noticed.
test.use({ trace: 'off', contextOptions: { reducedMotion: 'reduce', bypassCSP: true } })

const visits = screens.flatMap((screen): { screen: Screen; who?: string }[] =>
  screen.shell === 'main' && isFirst(screen)
    ? [
        { screen, who: people.admin },
        { screen, who: people.operator },
      ]
    : [{ screen }],
)

for (const { screen, who } of visits) {
  test([screen.path, who].join(' ').trim(), async ({ openTab, page, platform, signIn }) => {
    test.setTimeout(600_000)
    const findings = new Map<string, Set<string>>()
    const note = (what: string, how: string) => findings.set(what, (findings.get(what) ?? new Set()).add(how))
    const noteFaults = (tab: Tab, where: string, how: string) => {
      for (const fault of tab.faults.splice(0)) {
        const [what = '', place = ''] = fault.split('\n')
        note(`${where}: throws "${what.replace(/of (?:null|undefined)/, 'of nothing')}" in ${/assets\/(\w+)-/.exec(place)?.[1]}`, how)
      }
    }

    askForHelp(platform)

    // Who may enter, and where.
    const ofFrame = new Set<string>()
    page.on('request', request => isData(request) && ofFrame.add(nameOf(new URL(request.url()))))
    let [address, another]: string[] = screen.shell ? [] : [screen.path]
    let storageState: BrowserContextOptions['storageState']
    for (const email of screen.shell ? (who ? [who] : peopleFor(screen, platform)) : []) {
      await page.evaluate(() => localStorage.clear()).catch(() => undefined)
      await signIn(email)
      storageState = await page.context().storageState()
      ;[address, another] = await addressesOf(screen, await openTab({ storageState }))
      if (address) break
    }
    await page.close()
    if (!address) throw new Error('Nobody found the way to this page')

    async function narrow(languageId: string, locale: string) {
      for (const user of platform.records.users) user.languageId = languageId
      const view = await openTab({ storageState, locale })
      await view.open(address!)
      for (const width of [1400, 1280, 768, 390, 320]) {
        await view.page.setViewportSize({ width, height: 900 })
        await view.settled()
        for (const flaw of await view.flaws()) note(flaw, `${languageId} ${width}`)
      }
      noteFaults(view, 'the page', languageId)
    }
    /** Menus, dialogs and tabs of a phone, where texts are longest, and the cards of a tab where they stand in the narrowest columns. */
    async function openAllNarrow() {
      for (const user of platform.records.users) user.languageId = 'it'
      const phones = await Promise.all(
        [1, 2, 3].map(() => openTab({ storageState, locale: 'it-IT', viewport: { width: 360, height: 740 } })),
      )
      await Promise.all(phones.map(phone => phone.open(address!)))
      await openAll(phones, address!, 'main', async (phone, way) => {
        const { address: here } = await phone.settled()
        for (const flaw of await phone.flaws()) note(flaw, `${way} 360`)
        if (here !== address && !(await phone.page.evaluate(layers))) {
          for (const request of phone.asked) if (!askedAt.has(request)) askedAt.set(request, here)
          await phone.page.setViewportSize({ width: 1280, height: 740 })
          await phone.settled()
          for (const flaw of await phone.flaws()) note(flaw, `${way} 1280`)
          await phone.page.setViewportSize({ width: 360, height: 740 })
          await phone.settled()
        }
        noteFaults(phone, 'the page', way)
      })
      await Promise.all(phones.map(phone => phone.page.close()))
    }
    /** All that the page asks for, with its address; a tab has one of its own. */
    const askedAt = new Map<string, string>()
    const readInAllWidths = async () => {
      await narrow('it', 'it-IT')
      await narrow('en', 'en-GB')
    }
    const report = () => expect([...findings].map(([what, how]) => `${what} [${[...how].join(', ')}]`)).toEqual([])

    if (isRepeated(screen)) {
      platform.sendEmptyMembers('omitted')
      await readInAllWidths()
      await openAllNarrow()
      return report()
    }

    const tabs = await Promise.all([1, 2, 3].map(() => openTab({ storageState })))
    const [tab] = tabs as [Tab]
    const [whole] = await Promise.all(tabs.map(each => each.open(address)))
    // One odd record, or all that may be missing, takes down no more than itself.
    for (const how of ['odd', 'required'] as const) {
      platform.sendEmptyMembers(how)
      const { told, isBlank, isEndless } = await tab.open(address, true)
      if (isBlank) note('the page is blank', `members ${how}`)
      if (isEndless) note('loads for ever', `members ${how}`)
      // Without its lists and pictures a page may well say that something isn't there.
      const complaints = how === 'odd' ? told.filter(text => !whole!.told.includes(text)) : []
      for (const text of complaints) note(`tells "${text.slice(0, 60)}"`, `members ${how}`)
      for (const flaw of await tab.flaws()) if (flaw.startsWith('reads')) note(flaw, `members ${how}`)
      noteFaults(tab, 'the page', `members ${how}`)
    }
    // What a server leaves out of its answers because it is empty changes nothing; from here on it leaves out all of that.
    for (const how of ['null', 'omitted'] as const) {
      platform.sendEmptyMembers(how)
      const { text } = await tab.open(address, true)
      if (text !== whole!.text) note(`reads otherwise: ${difference(whole!.text, text)}`, `empty members ${how}`)
      noteFaults(tab, 'the page', `empty members ${how}`)
    }
    const atStart = new Set(tab.asked)
    const again = new Set<string>()
    if (screen.shell) {
      await tab.leave()
      const before = await tab.page.evaluate(() => location.hash.slice(1))
      await tab.open(address)
      tab.asked.forEach(request => again.add(request))
      await tab.page.evaluate(() => history.back())
      await pause(100)
      if ((await tab.settled()).address !== before) note('the browser’s Back doesn’t leave the page', 'healthy')
    }
    noteFaults(tab, 'the page', 'healthy')

    async function spoilAnswers(requests: string[], here: string, whole: string) {
      const jobs = requests
        // The settings of the program are the login page's matter, and what the frame asks for that of the first page.
        .filter(request => !screen.shell || !request.startsWith('vorkanta-app/'))
        .filter(request => isFirst(screen) || again.has(request) || !ofFrame.has(request))
        .flatMap(request =>
          Object.keys(spoils)
            .slice(0, isPicture(request) ? 2 : undefined)
            .map(spoil => ({ request, spoil })),
        )
      if (screen.shell) await Promise.all(tabs.map(each => each.leave()))

      await share(tabs, jobs, async (tab, { request, spoil }) => {
        const blame = (what: string) => note(`${request}: ${what}`, spoil)
        await tab.page.route(url => nameOf(url) === request, spoils[spoil]!)
        let seen = await tab.open(here, isFirst(screen) || !again.has(request))
        if (seen.isEndless) blame('loads for ever')
        if (seen.isPwned) blame('markup becomes part of the page')
        for (const flaw of await tab.flaws()) blame(flaw)
        if (seen.isBlank && !seen.told.length) blame('the page is blank')
        else if (seen.text !== whole && !seen.told.length && !seen.isEndless && !isPicture(request))
          blame('something is missing, and nothing says so')
        await tab.page.unrouteAll({ behavior: 'ignoreErrors' })

        let reloads = 0
        for (const button = tab.page.locator('[role=alert] button:visible').first(); reloads < 6 && (await button.count()); reloads++) {
          await button.click({ timeout: 5000 }).catch(() => undefined)
          seen = await tab.settled()
        }
        if (reloads && seen.text !== whole) blame(`is not whole after a reload: ${difference(whole, seen.text)}`)
        if (screen.shell && !(await tab.leave())) {
          blame('the menu leads nowhere')
          await tab.open(here, true)
          await tab.leave()
        }
        noteFaults(tab, request, spoil)
      })
    }

    /** The other tabs ask for more when they are opened. */
    async function spoilAnswersOfTabs() {
      for (const here of new Set(askedAt.values())) {
        const requests = [...askedAt].filter(([request, at]) => at === here && !atStart.has(request)).map(([request]) => request)
        if (requests.length) await spoilAnswers(requests, here, (await tab.open(here, true)).text)
      }
    }

    /** Leaves for another page before the answers are here: the one that is most easily mixed up with this one. */
    async function leaveEarly() {
      const others = screens.filter(each => each !== screen && each.shell === screen.shell && !each.path.includes(':'))
      for (const { path } of [...others.filter(isAlike(screen)), ...others]) {
        if (another) break
        if ((await tab.open(path)).address === path) another = path
      }
      // Starts anew: choices that were just spoiled come again only after five seconds.
      const healthy = await tab.open(another!, true)
      await tab.leave()
      let isLate = true
      await tab.page.route(
        url => isLate && url.pathname.includes('/v1/'),
        async route => {
          await pause(2000)
          await route.continue().catch(() => undefined)
        },
      )
      await tab.page.evaluate(to => (location.hash = to), address!)
      await pause(150)
      isLate = false
      const { text } = await tab.open(another!)
      if (text !== healthy.text) note(`late answers change the next page: ${difference(healthy.text, text)}`, another!)
      noteFaults(tab, 'late answers', another!)
      await tab.page.unrouteAll({ behavior: 'ignoreErrors' })
    }

    async function writeMarkup() {
      for (const rows of Object.values(platform.records)) for (const row of rows) nameWithMarkup(row)
      await Promise.all(tabs.map(each => each.open(address!, true)))
      const check = async (tab: Tab, way: string) => {
        const seen = await tab.settled()
        if (seen.isPwned || seen.isBold) note('markup in names becomes part of the page', way)
        if (seen.isEndless) note('loads for ever', way)
        noteFaults(tab, 'the page', way)
      }
      await check(tab, 'at once')
      await openAll(tabs, address!, isFirst(screen) ? 'main, header' : 'main', check)
    }

    await spoilAnswers([...new Set([...atStart, ...again])], address, whole!.text)
    await Promise.all([screen.shell && leaveEarly(), readInAllWidths()])
    if (screen.shell) {
      await openAllNarrow()
      await spoilAnswersOfTabs()
      await writeMarkup()
    }
    report()
  })
}
