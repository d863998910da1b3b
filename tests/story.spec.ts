/*
 * Plays one story across several browsers at once: a hot spindle leads to a request, a call, a
 * repair, a part from the warehouse and at last the managers' statistics. Each person has a page
 * of their own, and the steps depend on each other, since what one person does reaches the next as
 * a notice, a stock figure or a status. They can therefore not be reordered or run alone. The
 * small helpers at the top wrap the clicks that recur, and measure plays the part of the machine.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { TZDate } from '@date-fns/tz'
import { nextMonday, startOfDay } from 'date-fns'
import { findBrowser } from '../scripts/browser.ts'
import type { Platform } from '../platform/server.ts'
import { confirm, expect, people, press, test } from './support.ts'

// Phones with a camera and a microphone, of which their owners have allowed the use.
// Its server leaves out what is empty; others send null.
test.use({ emptyMembers: 'omitted' })
// Chromium's switches supply a made-up camera and microphone and grant their use without asking,
// so the video call needs neither hardware nor a prompt.
test.use({
  launchOptions: { executablePath: findBrowser(), args: ['--use-fake-device-for-media-stream=fps=5', '--use-fake-ui-for-media-stream'] },
})

const phone = { viewport: { width: 390, height: 844 }, hasTouch: true }
const tablet = { viewport: { width: 1024, height: 768 }, hasTouch: true }

const dialog = (page: Page) => page.getByRole('dialog')
/**
 * Opens the menu first, as its entries are sought only then. The exact name keeps Close from
 * matching a longer entry.
 */
async function act(page: Page, name: string) {
  await press(page, /^Actions/)
  await page.getByRole('menuitem', { name, exact: true }).click()
}
/**
 * Waits until no dialog is left, so that the next step finds the page itself and a save that was
 * refused fails here.
 */
async function save(page: Page) {
  await press(page, 'Save')
  await expect(dialog(page)).toHaveCount(0)
}
/**
 * Typing narrows the list, then the option that begins with the text is taken. The text becomes a
 * regular expression as it stands, so it should hold no characters with a meaning there.
 */
async function choose(page: Page, field: string, option: string) {
  await dialog(page).getByRole('combobox', { name: field }).fill(option)
  await page.getByRole('option', { name: new RegExp(`^${option}`) }).click()
}
/** Opens what the bell tells of. */
async function follow(page: Page, notice: string) {
  // The name must contain a number, so the press waits until the bell counts something.
  await press(page, /^Notifications: \d/)
  await page.getByText(notice).first().click()
}

/** As the machine's control sends it. */
async function measure({ address, records, pass }: Platform, machine: string, property: string, value: number) {
  // The item is found first, because its id is needed to pick the property: a name alone could
  // belong to another machine.
  const item = records.items.first(({ name }) => name === machine)!
  const { id } = records.sensorProperties.first(({ itemId, name }) => itemId === item.id && name === property)!
  const sent = await fetch(`${address}/vorkanta-telemetry/v1/feed`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ propertyId: id, value }),
  })
  // fetch does not throw on an error status, so a refused value has to be caught here.
  expect(sent.ok).toBe(true)
  pass(1000)
}

test('a spindle runs hot: the lathe is mended, its order goes on, and on Monday the managers see it', async ({ platform, join }) => {
  test.slow()
  // Only an order without an end will do, as its work is paused, resumed and finished below.
  const order = platform.records.orders.first(({ name, endTime }) => name.endsWith('Impianti Termali Rocca') && endTime === null)!
  // The pages come back in the order of the list, whichever is ready first.
  const [katarzyna, nicola, alessia] = await Promise.all([
    join(people.maintenanceAssistant, '/home', phone),
    join(people.turner, '/prc/operator/activities', phone),
    join(people.warehouseManager, '/wrh/manager/warehouses', tablet),
  ])
  await press(nicola, `Open details: Turning, ${order.name}`)
  await expect(nicola.getByText('Work in progress')).toBeVisible()

  await test.step('the temperature rises, and a rule asks for help', async () => {
    // The same 86.5 must come back in the heading of the request, which ties the notice to this
    // measurement.
    await measure(platform, 'Lathe TR-60', 'Spindle temperature', 86.5)
    await follow(katarzyna, 'Spindle too hot')
    await expect(katarzyna.getByRole('heading', { name: 'Spindle of Lathe TR-60 at 86.5 °C' })).toBeVisible()
    await confirm(katarzyna, 'Accept request')
  })

  await test.step('the assistant calls the operator at the lathe, who stops it', async () => {
    await press(katarzyna, 'Chat')
    await press(katarzyna, 'Video Call')
    await expect(dialog(nicola)).toContainText('Katarzyna Nowicka')
    await press(nicola, 'Answer')
    // The running timer shows that the call stands. Only then does hanging up leave a duration in
    // the chat.
    await expect(katarzyna.getByRole('timer')).toBeVisible()
    await press(katarzyna, 'Hang up')
    await expect(katarzyna.getByRole('log')).toContainText('Duration')
    // One side hung up, and the other's dialog must close by itself, before the activity under it
    // is paused.
    await expect(dialog(nicola)).toHaveCount(0)
    await confirm(nicola, 'Pause activity')
    await expect(nicola.getByText('Work on pause')).toBeVisible()
  })

  await test.step('she plans the repair', async () => {
    await katarzyna.goto(`${platform.address}/vorkanta-app/#/mnt/maintenance-assistant/planning`)
    await press(katarzyna, 'New activity')
    await dialog(katarzyna).getByLabel('Title').fill('New seal for the coolant pump')
    await choose(katarzyna, 'Item', 'Lathe TR-60')
    await choose(katarzyna, 'Category', 'Leak')
    await dialog(katarzyna).getByLabel('Priority').click()
    await katarzyna.getByRole('option', { name: 'High' }).click()
    await dialog(katarzyna).getByLabel('Since *').click()
    await katarzyna.locator('.q-date__today').click()
    await press(katarzyna, 'Add value')
    await dialog(katarzyna).getByLabel('Value').fill('Coolant flows evenly')
    // This question becomes a field of the closing report, where it is answered with 58 °C.
    await press(katarzyna, 'Add question')
    await dialog(katarzyna).getByLabel('Question').fill('Temperature after ten minutes')
    await save(katarzyna)
    await confirm(katarzyna, 'Partecipate in the work')
    await expect(katarzyna.getByText('OPENED', { exact: true })).toBeVisible()
  })

  await test.step('the manual of the lathe tells which seal', async () => {
    await katarzyna.getByRole('link', { name: 'Lathe TR-60' }).click()
    await press(katarzyna, 'Modules')
    await press(katarzyna, 'Open document: Lathe TR-60: operating manual')
    await dialog(katarzyna)
      .getByRole('radio', { name: /operating manual/ })
      .check()
    // The manual opens in another tab, so the wait for it begins before Confirm is pressed.
    const opened = katarzyna.context().waitForEvent('page')
    await press(katarzyna, 'Confirm')
    const manual = await opened
    await expect(manual.locator('.textLayer').first()).toContainText('operating manual')
    // Jumps to the end of the manual, where the part number stands that the warehouse searches for
    // next.
    await manual.getByRole('region', { name: 'PDF' }).press('End')
    await expect(manual.locator('.textLayer').last()).toContainText('SL-LIP-40')
    await manual.close()
  })

  await test.step('the warehouse hands it out', async () => {
    await press(alessia, /^Raw materials/)
    await alessia.getByRole('searchbox', { name: 'Search product' }).fill('SL-LIP-40')
    await alessia.keyboard.press('Enter')
    const seal = alessia.getByRole('article').filter({ hasText: 'Shaft seal 40 mm' })
    // The stock is read before the picking, so the test needs no fixed figure: 12 pcs now would
    // have to be 11 pcs afterwards.
    const stock = Number(/(\d+) pcs/.exec(await seal.innerText())![1])
    await act(alessia, 'Picking')
    await press(alessia, /^Select warehouse or customer/)
    await dialog(alessia)
      .getByRole('button', { name: /^Workshop/ })
      .click()
    await save(alessia)
    await expect(seal).toContainText(`${stock - 1} pcs`)
  })

  await test.step('the assistant closes the work with its report, and the request', async () => {
    // One step back leads from the lathe to the planned activity, since the manual was read in a
    // tab of its own.
    await katarzyna.goBack()
    await act(katarzyna, 'Close')
    await dialog(katarzyna).getByLabel('Minutes (0-59)').fill('40')
    await dialog(katarzyna).getByRole('radio', { name: 'Executed successfully' }).check()
    await dialog(katarzyna).getByLabel('Temperature after ten minutes').fill('58 °C')
    await press(katarzyna, 'Add component')
    // The component named here is the one that the maintenance statistics must list on Monday.
    await choose(katarzyna, 'Component', 'Shaft seal 40 mm')
    await save(katarzyna)
    await expect(katarzyna.getByText('CLOSED', { exact: true })).toBeVisible()

    // Closing the work does not close the request. That is done here, and it is what Nicola is
    // told of in the next step.
    await katarzyna.goto(`${platform.address}/vorkanta-app/#/mnt/maintenance-assistant/requests`)
    await katarzyna.getByRole('link', { name: /Spindle of Lathe TR-60/ }).click()
    await act(katarzyna, 'Close')
    await dialog(katarzyna).getByLabel('Status').click()
    await katarzyna.getByRole('option', { name: 'Solved', exact: true }).click()
    await dialog(katarzyna).getByLabel('Solution').fill('The seal let air into the coolant')
    await save(katarzyna)
  })

  await test.step('the order goes on, to its next part', async () => {
    await press(nicola, /^Notifications: \d/)
    await expect(nicola.getByText('Katarzyna Nowicka has closed a request.')).toBeVisible()
    await nicola.keyboard.press('Escape')
    // The activity was paused during the call, so it is restarted before it is ended.
    await confirm(nicola, 'Restart activity')
    await confirm(nicola, 'End activity')
  })
  const [chiara, valentina] = await Promise.all([join(people.productionManager), join(people.maintenanceManager)])
  await test.step('the production manager lets it go on to its next part', async () => {
    // Nicola's ending of the activity reaches the production manager as a notice, through which
    // she finishes the subproduction.
    await follow(chiara, 'Nicola Vianello')
    await dialog(chiara)
      .getByRole('radio', { name: /Manager/ })
      .check()
    await press(chiara, 'Confirm')
    await confirm(chiara, 'Finish subproduction')
  })

  await test.step('on Monday the statistics show all of it', async () => {
    // nextMonday gives a day after today even when today is a Monday. TZDate keeps the reckoning
    // in Rome's time, so a Wednesday afternoon there leads to the midnight with which the coming
    // Monday begins.
    const monday = nextMonday(startOfDay(new TZDate(Date.now(), 'Europe/Rome'))).getTime()
    for (const [manager, page] of [
      [chiara, 'prd'],
      [valentina, 'mnt'],
    ] as const) {
      // The browser's clock is moved before the statistics are opened, so that they reckon from
      // Monday.
      await manager.clock.install({ time: monday })
      await manager.goto(`${platform.address}/vorkanta-app/#/${page}/manager/statistics`)
    }
    const components = valentina.locator('.stats-card').filter({ hasText: 'Top 10 Components' })
    await components.getByRole('tab', { name: 'Planning' }).click()
    await expect(components.getByRole('application')).toContainText('Shaft seal 40 mm')

    // She takes the figures along to the meeting.
    await press(chiara, 'Download: PO Time')
    // Both start together, with the listener first, so the download cannot slip by before the
    // click returns.
    const [figures] = await Promise.all([chiara.waitForEvent('download'), chiara.getByText('CSV', { exact: true }).click()])
    expect(await readFile(await figures.path(), 'utf8')).toContain(`"${order.processOrder}-1"`)
  })
})
