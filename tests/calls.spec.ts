/*
 * Tests video calls between people who are signed in on pages of their own, by pressing buttons on
 * one page and waiting for the effect on the others. The short helpers below ring, press and wait,
 * while `receives` examines the media that arrive. Several checks also read the status of the call
 * from the platform's records.
 */
import type { Page } from '@playwright/test'
import { findBrowser } from '../scripts/browser.ts'
import { provideArEngine } from './fakeArEngine.ts'
import { becomePhone } from './fakePhone.ts'
import { test } from './gallery.ts'
import { expect, people } from './support.ts'

// One worker builds the gallery once for all of them.
// Pictures are packed without a graphics card, which takes its time on a busy machine.
test.describe.configure({ mode: 'default', timeout: 120_000 })
// Every device has cameras that show a moving picture, and a microphone that beeps each second.
test.use({
  launchOptions: {
    executablePath: findBrowser(),
    args: ['--use-fake-device-for-media-stream=device-count=3,fps=5', '--use-fake-ui-for-media-stream'],
  },
})

const gallery = '/gallery?show=calls'
const phone = { viewport: { width: 390, height: 844 } }
const ring = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * The name has to match exactly, since `AR` would otherwise fit every label that contains these
 * letters in either case.
 */
const press = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).click()
const isIn = (page: Page, text: string) => expect(page.getByRole('dialog').getByRole('status')).toContainText(text)
/**
 * The dialog stays for a while after a call to show how it ended, so tests wait for this before
 * they ring again.
 */
const isFree = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0)

/** Whether the other side's picture moves and its voice can be heard. */
const receives = (page: Page, name: string) =>
  page
    .getByLabel(name)
    .and(page.locator('video'))
    .evaluate(async (video: HTMLVideoElement) => {
      // Resolves with the media time of the next picture shown. Two different times in a row mean
      // that the video runs; without pictures the promise stays open until the test times out.
      const frame = () => new Promise(resolve => video.requestVideoFrameCallback((_, { mediaTime }) => resolve(mediaTime)))
      const moves = (await frame()) !== (await frame())

      const context = new AudioContext()
      const analyser = context.createAnalyser()
      // The sound is taken from the stream itself, so the volume of the video element doesn't
      // matter.
      context.createMediaStreamSource(video.srcObject as MediaStream).connect(analyser)
      // The array starts with zeros, so the loop runs at least once.
      const samples = new Float32Array(analyser.fftSize)
      while (!samples.some(sample => Math.abs(sample) > 0.01)) {
        await new Promise(resolve => setTimeout(resolve, 20))
        // With the default of 2048 samples this covers some 43 ms at 48 kHz. That is longer than
        // the pause of 20 ms, so a beep doesn't slip through between two readings.
        analyser.getFloatTimeDomainData(samples)
      }
      await context.close()
      return moves && video.videoWidth > 0
    })

test('two people call each other, see and hear each other, and hang up', async ({ page, platform, signIn, join }) => {
  const [marco] = await Promise.all([join(people.operator, '/home', phone), signIn(people.admin, gallery)])
  const calls = () => platform.records.messages.where(message => message.videoChat !== null)
  // Calls that are in the records already are skipped, so `log` lists only those of this test.
  const former = calls().length
  const log = () =>
    calls()
      .slice(former)
      .map(message => message.videoChat!.status)

  await ring(page, 'Marco Pellizzari')
  await isIn(page, 'Calling to')
  await isIn(marco, 'Laura Benassi')
  await press(marco, 'Answer')
  await expect(page.getByRole('timer')).toBeVisible()
  expect(await Promise.all([receives(page, 'Marco Pellizzari'), receives(marco, 'Laura Benassi')])).toEqual([true, true])
  expect(log()).toEqual(['IN_PROGRESS'])

  // The browser can't send what the second of its invented cameras shows.
  await press(marco, 'Switch camera')
  await press(marco, 'Switch camera')
  expect(await receives(page, 'Marco Pellizzari')).toBe(true)

  // A change of page waits for the end of the call.
  await marco.evaluate(() => (location.hash = '#/informations'))
  await expect(marco).toHaveURL(/home$/)
  await press(marco, 'Hang up')
  await Promise.all([isIn(marco, 'Call ended'), isIn(page, 'Call ended')])
  await Promise.all([isFree(marco), isFree(page)])
  await expect(page.getByText('Calls over: 1')).toBeVisible()
  // Still a single entry: hanging up changes the record of the call and adds none.
  expect(log()).toEqual(['CONCLUDED'])
})

test('a call is rejected, missed, refused by whoever talks, and ends when its user goes on from another device', async ({
  page,
  platform,
  signIn,
  join,
}) => {
  const marco = await join(people.operator, gallery, phone)
  // `desk` is a second device of the user who is also signed in on `marco`.
  const [desk, valentina] = await Promise.all([
    join(people.operator),
    join(people.maintenanceManager, gallery),
    signIn(people.admin, gallery),
  ])
  // Reads the newest call only, so each check below refers to the latest ring.
  const lastOne = () => platform.records.messages.where(message => message.videoChat !== null).at(-1)!.videoChat!.status

  await ring(page, 'Marco Pellizzari')
  await press(marco, 'Reject')
  await isIn(page, 'Call ended')
  // Polled, since the record may change later than the screen.
  await expect.poll(lastOne).toBe('REJECTED')
  await isFree(page)

  await ring(page, 'Marco Pellizzari')
  await isIn(marco, 'Is calling you')
  await press(page, 'Hang up')
  await isIn(marco, 'Call ended')
  await expect.poll(lastOne).toBe('DROPPED')
  await isFree(page)

  await ring(page, 'Marco Pellizzari')
  await press(marco, 'Answer')
  await expect(marco.getByRole('timer')).toBeVisible()
  await ring(valentina, 'Marco Pellizzari')
  await expect(valentina.getByText('The user is busy on another video call')).toBeVisible()
  // The newest record is Valentina's attempt; the call between the other two goes on.
  await expect.poll(lastOne).toBe('MISSED')

  // Taking over at the desk ends the call on the phone. From here on calls for this user ring at
  // the desk, and once that is closed he can't be reached.
  await desk.getByRole('alert').getByRole('button', { name: 'Select' }).click()
  await Promise.all([isIn(marco, 'Call ended'), isIn(page, 'Call ended')])

  await Promise.all([isFree(page), isFree(valentina)])
  await ring(valentina, 'Marco Pellizzari')
  await isIn(desk, 'Is calling you')
  await desk.close()
  await isIn(valentina, 'Call ended')
  await isFree(valentina)
  await ring(valentina, 'Marco Pellizzari')
  await isIn(valentina, 'Not available')
})

test('whoever looks at the picture of a phone draws into it', async ({ page, signIn, join }) => {
  await becomePhone(page)
  await provideArEngine(page)
  await page.setViewportSize(phone.viewport)
  // Here `page` is the phone that is called, since the simulated phone and engine were set up on
  // it, and Laura joins on a second page.
  const [laura] = await Promise.all([join(people.admin, gallery), signIn(people.operator)])
  await ring(laura, 'Marco Pellizzari')
  await press(page, 'Answer')
  await page.getByRole('dialog', { name: 'Warning' }).getByRole('button', { name: 'Ok' }).click()
  await press(page, 'AR')

  const picture = laura.getByLabel('Marco Pellizzari').and(laura.locator('video'))
  await laura.getByRole('button', { name: 'Color: Red' }).click()
  await laura.getByRole('button', { name: 'Green' }).click()
  // Shares of the width serve for both directions, so the stroke is a diagonal: with a width of
  // 400 it runs from 100, 100 to 200, 200.
  const { x, y, width } = (await picture.boundingBox())!
  await laura.mouse.move(x + width / 4, y + width / 4)
  await laura.mouse.down()
  // A stroke grows by one joint with each picture, of which this engine draws ten a second.
  for (const share of [0.3, 0.35, 0.4, 0.45, 0.5]) {
    await laura.mouse.move(x + width * share, y + width * share)
    // At ten pictures a second one takes 100 ms, so each move gets a picture of its own.
    await laura.waitForTimeout(120)
  }
  await laura.mouse.up()

  /** The colour in the middle of what she sees. */
  const colour = () =>
    picture.evaluate((video: HTMLVideoElement) => {
      const context = new OffscreenCanvas(1, 1).getContext('2d')!
      // The canvas is one pixel in size. Shifting the video by half its size puts its middle
      // there: one of 640 by 480 is drawn at -320, -240.
      context.drawImage(video, -video.videoWidth / 2, -video.videoHeight / 2)
      const [red, green, blue] = context.getImageData(0, 0, 1, 1).data
      // Red is examined first: 250, 250, 250 gives white, and 40, 180, 90 gives green.
      return red! > 200 ? 'white' : green! > red! && green! > blue! ? 'green' : 'other'
    })
  await expect.poll(colour).toBe('green')
  await press(laura, 'Undo')
  await expect.poll(colour).toBe('white')

  await press(page, 'Exit AR')
  // Laura's drawing tools go away when the phone leaves AR, and the ordinary picture and sound
  // have to arrive again.
  await expect(laura.getByRole('button', { name: 'Undo' })).toHaveCount(0)
  expect(await receives(laura, 'Marco Pellizzari')).toBe(true)
})
