import { beforeEach, expect, it, vi } from 'vitest'
import { dialogs, openDialog } from './dialogs'
import { closeTopOverlay, leaveWhenClosed } from './overlays'

const answering = { props: {}, emits: { ok: (answer: string) => Boolean(answer) }, template: '' }
const load = () => Promise.resolve({ default: answering })

beforeEach(() => {
  dialogs.forEach(dialog => dialog.close())
  dialogs.splice(0)
})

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

it.each([
  ['saved', '#/users', 'saved'],
  [undefined, '#/users', undefined],
  ['saved', '#/home', undefined],
])('brings the outcome of what is being saved after it was dismissed: %s on %s', async (outcome, address, brought) => {
  location.hash = '#/users'
  const answered = vi.fn()
  void openDialog(load, {}).then(answered)
  await expect.poll(() => dialogs.length).toBe(1)
  const dialog = dialogs[0]!
  dialog.setSaving(true)
  dialog.close()
  dialog.gone()
  await Promise.resolve()
  // The component stays mounted until saving has ended.
  expect([dialog.isOpen, dialogs.length, answered.mock.calls]).toEqual([false, 1, []])

  location.hash = address
  if (outcome) dialog.close(outcome)
  dialog.setSaving(false)
  await expect.poll(() => answered.mock.calls).toEqual([[brought]])
  expect(dialogs).toHaveLength(0)
})

it('leads nobody elsewhere who has begun the next dialog while the last one was being saved', async () => {
  const answered = vi.fn()
  void openDialog(load, {}).then(answered)
  await expect.poll(() => dialogs.length).toBe(1)
  const [first] = dialogs
  first!.setSaving(true)
  first!.close()
  void openDialog(load, {})
  await expect.poll(() => dialogs.length).toBe(2)
  first!.close('saved')
  await expect.poll(() => answered.mock.calls).toEqual([[undefined]])
  expect(dialogs[1]!.isOpen).toBe(true)
})

it('leaves the page once the last dialog is closed, for the newest reason', async () => {
  const leave = vi.fn<(reason: string) => void>()
  void openDialog(load, {})
  await expect.poll(() => dialogs.length).toBe(1)
  leaveWhenClosed(() => leave('first'))
  leaveWhenClosed(() => leave('second'))
  expect(leave).not.toHaveBeenCalled()
  dialogs[0]!.close()
  await expect.poll(() => leave.mock.calls).toEqual([['second']])
})

it('opens once for two clicks while its code is on the way, and again over itself later', async () => {
  const answers = [openDialog(load, {}), openDialog(load, {})]
  await expect(answers[1]).resolves.toBeUndefined()
  expect(dialogs).toHaveLength(1)

  void openDialog(load, {})
  await expect.poll(() => dialogs.length).toBe(2)
})
