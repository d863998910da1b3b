/*
 * Drives the telemetry maps in a browser: their live labels, their layout, recovery from failed
 * requests, and making, editing and deleting them. The tests share the platform's records with the
 * pages, both to prepare a case and to check what was saved. platform.next puts a chosen answer in
 * place of the usual one, and has to be called before the action that sends the request. Tests
 * that depend on polling or retries install page.clock before signing in and then move it on.
 */
import type { Page } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { expect, people, test } from './support.ts'

/**
 * Searches by name at each call, so it no longer finds the map once a test has renamed it.
 */
const hall = (platform: Platform) => platform.records.telMaps.first(({ name }) => name === 'Machining hall')!
/**
 * Matches part of a label's text, so one call can stand for several markers.
 */
const label = (page: Page, text: string) => page.locator('.marker-label').filter({ hasText: text })
const drawing = Buffer.from(
  '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="500"><rect width="800" height="500" fill="#dde5e8"/></svg>',
)

test('a map tells the latest values in place, as text, and leaves out what is no more', async ({ page, platform, signIn }) => {
  await page.clock.install()
  const { fedValues, sensorProperties, items } = platform.records
  const lathe = items.first(({ name }) => name === 'Lathe TR-40')!
  const state = sensorProperties.first(({ itemId, name }) => itemId === lathe.id && name === 'State')!
  await signIn(people.admin, '/tel/admin/maps')
  await page.getByRole('link', { name: 'Machining hall' }).click()
  const shown = label(page, 'TEXT State')
  await expect(label(page, 'NUM Spindle temperature')).toHaveCount(3)
  // An element handle stays with this one node, whereas a locator would also find a replacement.
  // That lets isConnected prove below that the label was updated and not rebuilt.
  const kept = await shown.elementHandle()

  // Stamped a minute ahead to be the latest value. If the page took it as markup, an image element
  // would arise and the text would not be found.
  fedValues.add({ propertyId: state.id, value: '<img src=x onerror=alert(1)>', timestamp: Date.now() + 60_000 })
  await page.clock.runFor(5000)
  await expect(shown).toContainText('<img src=x onerror=alert(1)>')
  expect(await kept.evaluate(element => element.isConnected)).toBe(true)

  // A proxy answers in place of the platform.
  for (let polls = 0; polls < 3; polls++) platform.next('POST', 'properties/search', { status: 404, body: '<h1>Not found</h1>' })
  // Fifteen seconds hold three polls, one every five seconds, and use up the three queued answers.
  // The poll in the next five seconds gets the usual answer, which removes the notice.
  await page.clock.runFor(15_000)
  await expect(page.getByText('No new data arrives')).toBeVisible()
  await expect(shown).toBeVisible()
  await page.clock.runFor(5000)
  await expect(page.getByText('No new data arrives')).toHaveCount(0)

  // A sensor that has died sends nothing that would change its label.
  await expect(shown.getByRole('img', { name: 'Old value' })).toHaveCount(0)
  // fastForward fires each due timer at most once, where runFor would go through all the polls of
  // seven minutes. The page is then about 445 seconds on (5 + 15 + 5 + 420), and the value,
  // stamped 60 seconds ahead, is about 385 seconds old.
  await page.clock.fastForward(7 * 60_000)
  await expect(shown.getByRole('img', { name: 'Old value' })).toBeVisible()

  sensorProperties.remove(state)
  await page.clock.runFor(5000)
  await expect(shown).toHaveCount(0)
  await expect(label(page, 'NUM Spindle temperature')).toHaveCount(3)

  hall(platform).name = 'Turning hall'
  await page.getByRole('button', { name: 'Filter' }).click()
  await page.getByRole('radio', { name: 'Disabled' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByRole('heading', { name: 'Turning hall' })).toBeVisible()
  await expect(page.getByText('Live disabled')).toBeVisible()
})

test('labels never cover each other, whatever the size of the window', async ({ page, platform, signIn }) => {
  await signIn(people.admin, `/tel/admin/maps/${hall(platform).id}`)
  // The labels must be there first: an empty list has no overlaps and would pass the check below.
  await expect(page.locator('.marker-label')).toHaveCount(9)
  for (const width of [1300, 390]) {
    await page.setViewportSize({ width, height: 800 })
    await expect
      .poll(() =>
        page.locator('.marker-label').evaluateAll(labels => {
          // Compares each pair once, which makes 36 pairs for nine labels. The comparisons are
          // strict, so boxes that only share an edge, such as 0 to 100 and 100 to 180, do not
          // count.
          const boxes = labels.map(element => element.getBoundingClientRect())
          return boxes.flatMap((one, index) =>
            boxes
              .slice(index + 1)
              .filter(other => one.left < other.right && other.left < one.right && one.top < other.bottom && other.top < one.bottom),
          ).length
        }),
      )
      .toBe(0)
  }
})

test('a map whose picture is gone still tells its values', async ({ page, platform, signIn }) => {
  // Removed before the page opens, while the map still refers to the image by its id.
  platform.records.images.remove(platform.records.images.get(hall(platform).imageId))
  await signIn(people.admin, `/tel/admin/maps/${hall(platform).id}`)
  await expect(page.getByText('An error occures during image load')).toBeVisible()
  await expect(label(page, 'Lathe TR-42')).toBeVisible()
})

test('a picture and properties that were lost on the way come by themselves', async ({ page, platform, signIn }) => {
  await page.clock.install()
  const { imageId, id } = hall(platform)
  platform.next('GET', `images/${imageId}/file`, { status: 503 })
  await signIn(people.admin, `/tel/admin/maps/${id}`)
  await expect(page.getByText('An error occures during image load')).toBeVisible()
  await page.clock.runFor(30_000)
  await expect(page.locator('.leaflet-image-layer')).toBeVisible()
  await expect(page.getByText('An error occures during image load')).toHaveCount(0)

  // An item names only its first properties.
  const { items, sensorProperties } = platform.records
  const centre = items.first(({ name }) => name === 'Machining centre MC-5')!
  const known = sensorProperties.first(({ itemId }) => itemId === centre.id)!
  // Copies a known property; the undefined id comes after the spread and so keeps the copies from
  // sharing the original's id.
  for (let number = 1; number <= 20; number++) sensorProperties.add({ ...known, id: undefined, name: `Sensor ${number}` })
  await page.getByRole('button', { name: 'Edit map' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit map' })
  await dialog.getByRole('combobox', { name: 'Item' }).fill('Machining')
  platform.next('GET', `telemetrizedItems/${centre.id}/properties`, { status: 503 })
  await page.getByRole('option', { name: centre.name }).click()
  // The failure is confirmed before the clock moves on. Reload is never pressed, so Sensor 20 can
  // only come from the page's own retry.
  await expect(dialog.getByRole('button', { name: 'Reload' })).toBeVisible()
  await page.clock.runFor(5000)
  await expect(dialog.getByRole('button', { name: 'Sensor 20' })).toBeVisible()
})

test('on the whole screen a map still asks, and tells what went wrong', async ({ page, platform, signIn }) => {
  const map = hall(platform)
  await signIn(people.admin, `/tel/admin/maps/${map.id}`)
  await page.getByRole('button', { name: 'Fullscreen' }).click()
  await expect.poll(() => page.getByRole('region', { name: 'Machining hall' }).boundingBox()).toMatchObject({ x: 0, y: 0 })
  // The first deletion is refused. The click on the message also proves that it can be reached in
  // fullscreen, where content outside the fullscreen element would be hidden.
  platform.next('DELETE', `telemetryMaps/${map.id}`, { status: 400, body: { code: 2, message: 'It is in use' } })
  await page.getByRole('button', { name: 'Delete map' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await page.getByText('It is in use').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page).not.toHaveURL(/maps/)
  await expect.poll(() => page.evaluate(() => document.fullscreenElement === null)).toBe(true)
})

test('a map is made: a picture, a property that is dragged and moved by keyboard, and its look', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/tel/admin/maps')
  await page.getByRole('button', { name: 'New map' }).click()
  const dialog = page.getByRole('dialog', { name: 'New map' })
  await dialog.getByLabel('Name *').fill('Oven <b>room</b>')
  await dialog.locator('input[type=file]').first().setInputFiles({ name: 'room.svg', mimeType: 'image/svg+xml', buffer: drawing })
  await expect(dialog.locator('.leaflet-image-layer')).toBeVisible()

  const item = dialog.getByRole('combobox', { name: 'Item' })
  await item.fill('oven')
  await page.getByRole('option', { name: 'Oven' }).click()
  await dialog.getByRole('button', { name: 'Gas flow' }).click()
  const pin = dialog.getByRole('button', { name: 'Oven, Gas flow' })
  await expect(dialog.getByRole('tab', { name: 'Selected' })).toHaveAttribute('aria-selected', 'true')

  const { x, y, width, height } = (await pin.boundingBox())!
  await page.mouse.move(x + width / 2, y + height / 2)
  await page.mouse.down()
  // Moves 100 pixels right and 50 up, as y grows downwards, with steps in between so that the page
  // sees a drag and not one jump.
  await page.mouse.move(x + width / 2 + 100, y + height / 2 - 50, { steps: 5 })
  await page.mouse.up()
  await expect.poll(async () => Math.round((await pin.boundingBox())!.x - x)).toBe(100)
  await pin.focus()
  // Goes to the focused pin and moves it 20 pixels left. The distance is still measured from the
  // first position: 100 - 20 = 80.
  await page.keyboard.press('Shift+ArrowLeft')
  await expect.poll(async () => Math.round((await pin.boundingBox())!.x - x)).toBe(80)

  await dialog.getByRole('checkbox', { name: 'Detection date' }).click()
  await dialog.getByLabel('Background color').fill('#aa0000')
  // Comes after the changes to the look, which it has to take over; aa in hexadecimal is 170,
  // hence rgb(170, 0, 0) below.
  await dialog.getByRole('button', { name: 'Set as default style' }).click()
  // The next marker is often of the same item.
  await dialog.getByRole('tab', { name: 'Add' }).click()
  await expect(dialog.getByRole('button', { name: 'Gas flow', pressed: true })).toBeVisible()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(page).toHaveURL(/tel\/admin\/maps\/\d+$/)
  await expect(page.getByRole('heading', { name: 'Oven <b>room</b>' })).toBeVisible()
  await expect(label(page, 'Gas flow')).toHaveCSS('background-color', 'rgb(170, 0, 0)')

  const { json } = [...platform.records.telMaps].at(-1)! as unknown as {
    json: { markers: Record<string, { lat: number; lng: number }>; markerMapDefault: object }
  }
  const [marker] = Object.values(json.markers)
  expect(marker!.lat).toBeGreaterThan(0)
  expect(marker!.lng).toBeGreaterThan(0)
  expect(json.markerMapDefault).toMatchObject({ propDate: false, backgroundColor: 'rgb(170, 0, 0)' })

  await page.getByRole('button', { name: 'Delete map' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByRole('link', { name: 'Services' })).toBeVisible()
})

test("two people who edit a map keep each other's markers; who only reads has no buttons", async ({ join, page, platform, signIn }) => {
  const map = hall(platform)
  await signIn(people.admin, `/tel/admin/maps/${map.id}`)
  await page.getByRole('button', { name: 'Edit map' }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit map' })
  await dialog.getByRole('button', { name: 'Press PR-12, Force' }).click()
  await dialog.getByRole('button', { name: 'Delete label' }).click()

  const { markers } = map.json as { markers: Record<string, object> }
  // Stands for the second person, adding a marker while the dialog is open. Nine markers less the
  // deleted one plus this one is nine again: eight would mean that saving lost marker 77, ten that
  // the deletion was lost.
  map.json = { ...(map.json as object), markers: { ...markers, 77: { ...Object.values(markers)[0]!, id: '77', markerName: 'Added' } } }
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  expect(Object.keys((map.json as { markers: object }).markers)).toHaveLength(9)
  await expect(label(page, 'Press PR-12')).toHaveCount(0)

  const reader = await join('hans.oberleitner@valdorsa.example', `/tel/reader/maps/${map.id}`)
  // Awaited first, since a page that has not loaded has no edit button either.
  await expect(label(reader, 'Lathe TR-42')).toBeVisible()
  await expect(reader.getByRole('button', { name: 'Edit map' })).toHaveCount(0)
})
