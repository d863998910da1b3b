import { controls, layers } from './inPage.ts'
import { isAt, type Screen, screens, shapeOf } from './screens.ts'
import { pause, type Tab } from './Tab.ts'

/** Spreads jobs over the tabs; a job may add others. */
export async function share<Job>(tabs: Tab[], jobs: Job[], work: (tab: Tab, job: Job) => Promise<void>) {
  let working = 0
  await Promise.all(
    tabs.map(async tab => {
      while (jobs.length || working) {
        const job = jobs.shift()
        if (job === undefined) await pause(30)
        else {
          working++
          await work(tab, job).finally(() => working--)
        }
      }
    }),
  )
}

const pathOf = (address: string) => address.split('?')[0]

/** Opens every kind of menu, dialog and tab of a page once; `check` is told the way to each. The answer is where they led to. */
export async function openAll(tabs: Tab[], address: string, place: string, check: (tab: Tab, way: string) => Promise<void>) {
  const tried = new Set<string>()
  const reached = new Set<string>()
  const untried = (names: string[]) =>
    names.filter(name => !tried.has(name) && !/^(?:log ?out|close|italiano)$/i.test(name) && tried.add(name))
  const ways = untried(await tabs[0]!.page.evaluate(controls, { place })).map(name => [name])

  await share(tabs, ways, async (tab, way) => {
    await tab.clear()
    for (const name of way) {
      if (!(await tab.page.evaluate(controls, { place })).includes(name)) {
        // The page may be without it in another view, chosen before.
        await tab.page.evaluate(() => sessionStorage.clear())
        await tab.open(address, true)
      }
      await tab.page.evaluate(controls, { place, pressed: name })
      await tab.settled()
    }
    const now = await tab.page.evaluate(() => location.hash.slice(1))
    // A tab of the page stands in the address too.
    const isHere = pathOf(now) === pathOf(address)
    if (isHere) {
      await check(tab, way.join(' > '))
      const isOther = now !== address || (await tab.page.evaluate(layers))
      if (isOther) ways.unshift(...untried(await tab.page.evaluate(controls, { place })).map(name => [...way, name]))
    } else reached.add(now)
    if (now !== address) {
      await tab.clear()
      await tab.open(address)
    }
  })
  return [...reached]
}

/** Identifiers of records, each with those of the records around it before it. */
function idsIn(value: unknown, outer: string[] = []): string[][] {
  if (typeof value !== 'object' || value === null) return []
  const { id, vrkId } = value as Record<string, unknown>
  const own = [vrkId, id].filter(each => typeof each === 'string' || typeof each === 'number').map(each => [...outer, String(each)])
  return [...own, ...Object.values(value).flatMap(inner => (own.length ? own.flatMap(ids => idsIn(inner, ids)) : idsIn(inner, outer)))]
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Up to two addresses of a page, found where a user finds them: on the pages that lead to it. */
export async function addressesOf(screen: Screen, tab: Tab): Promise<string[]> {
  const parts = screen.path.match(/:\w+/g) ?? []
  const here = await tab.open(screen.path)
  if (!parts.length && isAt(screen, here.address)) return [here.address]

  const above = screens
    .filter(({ path }) => shapeOf(screen.path).startsWith(`${shapeOf(path)}/`))
    .toSorted((a, b) => b.path.length - a.path.length)
  const nearby = [...above, ...screens.filter(({ name }) => name === screen.list)]
  for (const from of parts.length ? nearby : [undefined]) {
    const [address] = from ? await addressesOf(from, tab) : [here.address]
    if (!address) continue
    await tab.leave()
    tab.answers = []
    const { links } = await tab.open(address)
    const linked = [...new Set(links)].filter(link => isAt(screen, link))
    if (linked.length) return linked.slice(0, 2)

    const found: string[] = []
    const ids = tab.answers.flatMap(answer => idsIn(parsed(answer))).filter(each => parts.length && each.length === parts.length)
    for (const each of ids.slice(0, 12)) {
      const filled = parts.reduce((path, part, index) => path.replace(part, each[index]!), screen.path)
      const seen = await tab.open(filled)
      if (isAt(screen, seen.address) && !seen.isBlank && !seen.told.length) found.push(filled)
      if (found.length === 2) break
    }
    if (found.length) return found

    await tab.open(address)
    const reached = (await openAll([tab], address, 'main', () => Promise.resolve())).filter(each => isAt(screen, each))
    if (reached.length) return reached.slice(0, 2)
  }
  return []
}
