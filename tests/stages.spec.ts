/*
 * Uses the stages on the gallery page: writing notes, correcting working times, and reading
 * everything on wide and narrow screens. The first two tests prepare replies with platform.next
 * before the click that triggers the request, then compare the page with the stored record or with
 * the body that was sent. The last one only looks for obstacles in the layout.
 */
import { test } from './gallery.ts'
import { obstacles } from './obstacles.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
test.describe.configure({ mode: 'default' })

test('a note is written, changed and deleted, and nothing typed is lost when it is refused', async ({ page, platform, signIn }) => {
  // A production that has not ended is wanted, and the same name may occur more than once.
  const { id, stages } = platform.records.productions.first(({ name, endTime }) => name === 'Shaft 25 mm' && !endTime)!
  const stage = stages[1]!
  const address = `productionInstances/${id}/stages/${stage.id}/notes`
  await signIn(people.admin, '/gallery?show=stages')
  await page.getByRole('button', { name: 'Shaft 25 mm' }).first().click()
  const box = page.getByRole('region', { name: 'Notes' })
  await expect(box).toContainText('No note')

  platform.next('POST', address, { status: 400, body: { message: 'Too long' } })
  await box.getByRole('button', { name: 'Add note' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Notes').fill('  Seal changed\n<b>twice</b>  ')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toContainText('Too long')
  platform.next('POST', address, { lose: true })
  // Saved again without typing anything, so the text must have outlived the refusal. This answer
  // is set to be lost, yet the dialog has to close and the record to hold the note once, not
  // twice.
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toHaveCount(0)
  // What people type is text, with its lines.
  await expect(box.getByRole('article')).toContainText('<b>twice</b>')
  // The spaces at both ends are cut off, while the line break inside and the tags stay as typed.
  expect(stage.noteList.map(({ content }) => content)).toEqual(['Seal changed\n<b>twice</b>'])

  await box.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Edit note' }).click()
  await expect(dialog).toContainText('Laura Benassi')
  await dialog.getByLabel('Notes').fill('Seal changed')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(box.getByRole('img', { name: 'Last edit' })).toBeVisible()
  await expect(box.getByRole('article')).not.toContainText('twice')

  await box.getByRole('button', { name: /^Actions/ }).click()
  await page.getByRole('menuitem', { name: 'Delete note' }).click()
  await dialog.getByRole('button', { name: 'Confirm' }).click()
  await expect(box).toContainText('No note')
  // Checked in the record too, as an empty box alone would not prove that the note was deleted.
  expect(stage.noteList).toEqual([])
})

test('the working time of all who are done is corrected at once', async ({ page, platform, signIn }) => {
  const [now, hour] = [Date.now(), 3_600_000]
  // The page gets the same moment that the test reckons with, so times counted back from now agree
  // on both sides. It is set before the page loads.
  await page.clock.setFixedTime(now)
  // The wait starts together with the sign-in, because the list of operators is fetched while the
  // page loads and would be missed afterwards.
  const [found] = await Promise.all([page.waitForResponse(/roleCode=USER.PRD.PRD_OPERATOR/), signIn(people.admin, '/gallery?show=stages')])
  const { results: crew } = (await found.json()) as { results: object[] }
  await page.getByRole('checkbox', { name: 'operators' }).check()
  await page.getByRole('button', { name: 'Shaft 25 mm' }).first().click()
  await page.getByRole('button', { name: /^Stage 1:/ }).click()
  await page.getByRole('button', { name: 'with operators' }).click()
  await page.getByRole('region', { name: 'Involved operators' }).getByRole('button', { name: 'Edit working duration' }).first().click()

  const dialog = page.getByRole('dialog')
  // The third is still at work.
  await expect(dialog.getByRole('group')).toHaveCount(2)
  await dialog.getByRole('group').first().getByLabel('Hours').fill('3')
  const { id, stages } = platform.records.productions.first(({ name, endTime }) => name === 'Shaft 25 mm' && !endTime)!
  // The field has no seconds: those of a time that nobody has touched stay.
  const durations = [4 * hour, 4 * hour + 23_000, undefined]
  // Three of the crew began five hours ago. For the third, actualDuration is undefined, so the &&
  // leaves until undefined too: no end, still at work.
  const stored = {
    id: stages[0]!.id,
    operators: durations.map((actualDuration, index) => ({
      user: crew[index],
      actualDuration,
      since: now - 5 * hour,
      until: actualDuration && now,
    })),
  }
  // The PUT is expected to carry the durations of this reply, which is queued only after the
  // dialog has been filled in.
  platform.next('GET', `subProductions/${id}`, { body: { stages: [stored] } })
  const address = `subProductions/${id}/stages/${stages[0]!.id}`
  platform.next('PUT', address, { status: 400, body: { message: 'Too short' } })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog.getByRole('alert')).toContainText('Too short')
  // Even a refused request is in the log. findLast takes the newest one, whose body is what the
  // dialog sent.
  const { operators } = platform.requests.findLast(({ path }) => path.endsWith(address))!.body as {
    operators: { actualDuration?: number }[]
  }
  // Hours changed from 4 to 3 give 10,800,000 ms for the first. The second keeps 14,423,000 ms,
  // its 23 seconds included, and the third gets no duration.
  expect(operators.map(({ actualDuration }) => actualDuration)).toEqual([3 * hour, 4 * hour + 23_000, undefined])
})

test.describe('by touch', () => {
  // Reduced motion asks the page to do without animations, which could otherwise disturb a
  // measurement of the layout.
  test.use({ isMobile: true, hasTouch: true, contextOptions: { reducedMotion: 'reduce' } })

  test('stages of every kind can be read and used by everybody', async ({ page, signIn }) => {
    test.slow()
    await signIn(people.admin, '/gallery?show=stages')
    await page.getByRole('checkbox', { name: 'operators' }).check()
    for (const production of ['Process pump, complete', 'Shaft 25 mm']) {
      await page.getByRole('button', { name: production }).first().click()
      await page.getByRole('button', { name: 'with operators' }).click()
      // Each production is checked wide and then narrow. The width of 320 px stays for the check
      // of the opened stage below.
      for (const width of [1400, 320]) {
        await page.setViewportSize({ width, height: 900 })
        // A soft expectation records its failure and lets the test go on, so one run reports all
        // widths and productions. The poll gives the layout time to settle.
        await expect.soft.poll(() => obstacles(page), `${production}, ${width} px wide`).toEqual([])
      }
      await page.getByRole('button', { name: /^Stage 1:/ }).click()
      await expect.soft.poll(() => obstacles(page), `${production}, what is done`).toEqual([])
    }
  })
})
