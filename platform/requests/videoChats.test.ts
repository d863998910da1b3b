// @vitest-environment node
import { io } from 'socket.io-client'
import { expect, it } from 'vitest'
import { testPlatform } from '../testing.ts'

const { platform, ask, signIn } = await testPlatform()
const { records } = platform
const [caller, called, stranger] = await Promise.all(
  ['marco.pellizzari', 'elena.zanforlin', 'luca.bragantini'].map(name => signIn(`${name}@valdorsa.example`)),
)
const elena = records.users.first(user => user.firstName === 'Elena')!
const marco = records.users.first(user => user.firstName === 'Marco')!

const services = { maintenance: 'MAINTENANCE', request: 'PRODUCTION' } as const
type Module = keyof typeof services
const chatOf = (module: Module) => records.chats.first(chat => chat.module === services[module])!.id

async function ring(module: Module = 'maintenance') {
  const { body } = await ask('POST', `vorkanta-${module}/v1/videoChats`, caller, { chatId: chatOf(module), userId: elena.vrkId })
  const report = async (step: string, token = caller) => {
    const answer = await ask('PUT', `vorkanta-${module}/v1/videoChats/${String(body.id)}/${step}`, token)
    return answer.status === 200 ? answer.body.status : answer.status
  }
  return { call: records.messages.get(body.id), status: body.status, report }
}
const noticesOfElena = () => records.notices.where(notice => notice.userId === elena.id).map(notice => notice.code)

it.each<[module: Module, steps: string[], statuses: string[], notices: string[]]>([
  ['maintenance', ['answer', 'end', 'end', 'drop'], ['IN_PROGRESS', 'CONCLUDED', 'CONCLUDED', 'CONCLUDED'], []],
  ['request', ['rejection', 'drop'], ['REJECTED', 'REJECTED'], []],
  ['maintenance', ['drop', 'answer'], ['DROPPED', 'DROPPED'], ['VORKANTA.MAINTENANCE.MISSED_VIDEO_CALL']],
  ['request', ['unavailability', 'unavailability'], ['MISSED', 'MISSED'], ['VORKANTA.PRODUCTION.MISSED_VIDEO_CALL']],
  ['request', ['busy'], ['MISSED'], ['VORKANTA.PRODUCTION.BUSY_ON_ANOTHER_VIDEO_CALL']],
  ['maintenance', ['answer', 'anomaly'], ['IN_PROGRESS', 'INTERRUPTED'], []],
])('logs a call on a request of %s after %s', async (module, steps, statuses, notices) => {
  const before = noticesOfElena().length
  const { status, report } = await ring(module)
  expect(status).toBe('PENDING')
  const shown: unknown[] = []
  for (const step of steps) shown.push(await report(step))
  expect(shown).toEqual(statuses)
  expect(noticesOfElena().slice(before)).toEqual(notices)
})

it('hears of a call from its two sides alone', async () => {
  const { call, report } = await ring()
  expect([await report('end', stranger), await report('answer', called)]).toEqual([403, 'IN_PROGRESS'])
  expect((await ask('PUT', `vorkanta-request/v1/videoChats/${call.id}/end`, caller)).status).toBe(404)
  expect((await ask('POST', 'vorkanta-maintenance/v1/videoChats', caller, { chatId: null, userId: elena.vrkId })).status).toBe(404)
})

it('closes the record of a call that nobody reports on any more', async () => {
  const unheard = (await ring()).call
  unheard.timestamp -= 121_000
  const { call, report } = await ring()
  await report('answer', called)
  const phone = io(platform.address, { transports: ['websocket'], auth: { token: caller } })
  phone.emit('login', marco.vrkId, {})
  await new Promise<void>(resolve => phone.once('login_successful', resolve))
  platform.pass(1000)
  expect([unheard, call].map(({ videoChat }) => videoChat!.status)).toEqual(['INTERRUPTED', 'IN_PROGRESS'])
  phone.disconnect()
  await expect
    .poll(() => {
      platform.pass(1000)
      return call.videoChat!.status
    })
    .toBe('INTERRUPTED')
})
