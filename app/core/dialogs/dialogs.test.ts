import { beforeEach, expect, it } from 'vitest'
import { toasts } from '../toasts/toasts'
import { dialogs, openDialog } from './dialogs'
import { closeTopOverlay } from './overlays'

const answering = { props: {}, emits: { ok: (answer: string) => Boolean(answer) }, template: '' }
const load = () => Promise.resolve({ default: answering })

beforeEach(() => dialogs.splice(0))

it('hands back its answer, or nothing when it is dismissed', async () => {
  const answer = openDialog(load, {})
  await expect.poll(() => dialogs.length).toBe(1)
  dialogs[0]!.close('saved')
  await expect(answer).resolves.toBe('saved')

  const dismissed = openDialog(load, {})
  await expect.poll(() => dialogs.length).toBe(2)
  expect(closeTopOverlay()).toBe(true)
  await expect(dismissed).resolves.toBeUndefined()
  expect(closeTopOverlay()).toBe(false)
})

it('opens once for two clicks while its code is on the way, and again over itself later', async () => {
  const answers = [openDialog(load, {}), openDialog(load, {})]
  await expect(answers[1]).resolves.toBeUndefined()
  expect(dialogs).toHaveLength(1)

  void openDialog(load, {})
  await expect.poll(() => dialogs.length).toBe(2)
})

it('says when its code can\'t be loaded', async () => {
  await expect(openDialog(() => Promise.reject<Awaited<ReturnType<typeof load>>>(new TypeError('lost')), {})).rejects.toThrow('lost')
  expect(toasts).toHaveLength(1)
  expect(dialogs).toHaveLength(0)
})
