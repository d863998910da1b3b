// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from './testing.ts'

const { platform, ask, signIn } = await testPlatform()
const manager = 'chiara.montesi@valdorsa.example'
const service = 'vorkanta-production/v1'
/**
 * The test holds on to this record's line and id; the stage itself is asked for through the
 * service.
 */
const [run] = platform.records.productions

interface Line { currentProductionInstance: { currentStage: { id: number, status: string, currentPiecesNumber: number } } }
const lineOf = async (token: string) => (await ask('GET', `${service}/lines/${run!.lineId}`, token)).body as unknown as Line

it('counts pieces while a stage runs, and takes each step once', async () => {
  const token = await signIn(manager)
  const stage = (await lineOf(token)).currentProductionInstance.currentStage
  platform.pass(60_000)
  const later = (await lineOf(token)).currentProductionInstance.currentStage
  expect(later.currentPiecesNumber).toBe(stage.currentPiecesNumber + 12)

  const take = async (step: string) => (await ask('POST', `${service}/productionInstances/${run!.id}/${step}`, token, { stageId: stage.id })).status
  // The awaits run one after the other, so the second pause meets a stage that is already paused
  // and gets 409.
  expect([await take('pause'), await take('pause')]).toEqual([200, 409])
  platform.pass(60_000)
  // A minute passes during the pause, and the count must stay where it was before it.
  expect((await lineOf(token)).currentProductionInstance.currentStage).toMatchObject({ status: 'PAUSED', currentPiecesNumber: later.currentPiecesNumber })
  // The repeated nextStage still names the stage that has just ended, so it is refused instead of
  // ending the following one too.
  expect([await take('resume'), await take('nextStage'), await take('nextStage')]).toEqual([200, 200, 409])

  const told = platform.records.notices.where(notice => notice.code === 'VORKANTA.PRODUCTION.STAGE_ADVANCEMENT')
  const names = told.map(({ userId }) => platform.records.users.get(userId).email)
  expect(names).toContain('marco.pellizzari@valdorsa.example')
  // The manager took the step, and whoever takes it is not told about it.
  expect(names).not.toContain(manager)
})
