import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import type { Production, ProductionLine, Stage, StageStatus } from '../../app/modules/prd/records.ts'
import { pageOf } from '../collection.ts'
import { itemTree } from '../itemTree.ts'
import type { ItemRecord, ProductionRecord, Sent, StageRecord, UserRecord } from '../records.ts'
import { refuse } from '../refusal.ts'
import { isAdmin, mayActAs, ownRecord, requireRight } from '../rights.ts'
import type { Service } from '../server.ts'

const workers: RoleCode[] = [userTypes.PRD_MANAGER, userTypes.PRD_SUPERVISOR, userTypes.PRD_OPERATOR]

const piecesPerMinute = 12

/** Productions on lines, driven stage by stage. */
export const production: Service = ({ at, records, tell, onPass }) => {
  const { get, post } = at('vorkanta-production')
  const { items, productions } = records

  const currentOf = ({ stages }: ProductionRecord) => stages.find(({ status }) => status === 'ACTIVE' || status === 'PAUSED')

  const view = (run: ProductionRecord): Sent<Production> => {
    const stages = run.stages.map((stage, index): Sent<Stage> => ({ ...stage, sequenceOrderNumber: index + 1 }))
    const { id, name, processOrder, startTime, endTime } = run
    return { id, name, processOrder, startTime, endTime, stages, currentStage: stages.find(stage => stage.id === currentOf(run)?.id) ?? null }
  }

  get('lines', ({ caller, query }) => {
    const { rolesOf } = itemTree(items)
    const rolesOn = rolesOf(caller.user.id)
    const isSeen = (item: ItemRecord) => isAdmin(caller) || rolesOn(item).some(role => query.text('roleCode') ? role === query.text('roleCode') : workers.includes(role))
    const lines = items.where(item => item.groupId === caller.group.id && item.type === 'LINE' && isSeen(item))
    return pageOf(lines, query, { search: item => [item.name], sort: item => item.name }, ({ id, name }) => ({ id, name }))
  })

  get('lines/:id', ({ caller, params }): Sent<ProductionLine> => {
    const { id, name } = ownRecord(caller, items, params.id)
    const runs = productions.where(run => run.lineId === id)
    const running = runs.find(run => !run.endTime)
    return { id, name, now: Date.now(), currentProductionInstance: running ? view(running) : null, noWorkStartTime: running ? null : runs.at(-1)?.endTime ?? null }
  })

  function start(stage: StageRecord) {
    Object.assign(stage, { status: 'ACTIVE', startTime: Date.now() })
  }

  /** Which status each step needs, and what it does. */
  const steps: Record<string, { from: StageStatus, take: (stage: StageRecord, run: ProductionRecord, by: UserRecord) => void }> = {
    pause: {
      from: 'ACTIVE',
      take(stage) {
        stage.status = 'PAUSED'
        stage.breaks.push({ startTime: Date.now(), endTime: null })
      },
    },
    resume: {
      from: 'PAUSED',
      take(stage) {
        stage.status = 'ACTIVE'
        stage.breaks.at(-1)!.endTime = Date.now()
      },
    },
    nextStage: {
      from: 'ACTIVE',
      take(stage, run, by) {
        Object.assign(stage, { status: 'CONCLUDED', endTime: Date.now() })
        const next = run.stages[run.stages.indexOf(stage) + 1]
        const line = items.get(run.lineId)
        const info = { lineId: line.id, lineName: line.name, processOrder: run.processOrder, productionInstanceId: run.id }
        const audience = { roles: workers, but: by }
        if (next) {
          start(next)
          const stageInfo = { stageId: next.id, stageNumber: run.stages.indexOf(next) + 1, nStages: run.stages.length, stageCategoryDescription: next.name }
          tell(line, { code: 'VORKANTA.PRODUCTION.STAGE_ADVANCEMENT', info: { ...info, ...stageInfo } }, audience)
        }
        else {
          run.endTime = Date.now()
          tell(line, { code: 'VORKANTA.PRODUCTION.INSTANCE_END', info }, audience)
        }
      },
    },
  }

  /** What a line has made since its last whole piece. */
  const begun = new Map<StageRecord, number>()
  onPass((elapsed) => {
    for (const run of productions) {
      const stage = currentOf(run)
      if (stage?.status !== 'ACTIVE') continue
      const made = (begun.get(stage) ?? 0) + elapsed / 60_000 * piecesPerMinute
      stage.currentPiecesNumber += Math.floor(made)
      begun.set(stage, made % 1)
    }
  })

  for (const [name, { from, take }] of Object.entries(steps)) {
    post(`productionInstances/:id/${name}`, ({ caller, params, body }) => {
      requireRight(mayActAs(caller, ...workers))
      const run = ownRecord(caller, productions, params.id)
      const stage = currentOf(run)
      if (stage?.status !== from || String(stage.id) !== body.text('stageId')) {
        return refuse(409, 92, { en: 'The production has moved on in the meantime.', it: 'Nel frattempo la produzione è andata avanti.' })
      }
      take(stage, run, caller.user)
    })
  }
}
