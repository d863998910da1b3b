import type { NewProductionInstance, ProductionInstance, ProductionLine, Run, StageInstance } from './records'
import { vrkColors } from '@/core/constants'

// The server leaves out what there is none of, or writes null: here its answers become what their types say.

const stageLists = [
  'properties', 'ipcProperties', 'ipcList', 'breaks', 'goodPiecesSamplings', 'scrapsSamplings', 'editableGoodPiecesSamplings', 'editableScrapsSamplings', 'noteList',
] as const satisfies (keyof StageInstance)[]
const productionLists = ['properties', 'stages', 'users', 'requestIds', 'noteList'] as const satisfies (keyof Run)[]

export function fill<Name extends string>(record: { [name in Name]: unknown[] }, lists: readonly Name[]) {
  for (const name of lists) record[name] ??= []
}

export function wholeStage(stage: StageInstance) {
  fill(stage, stageLists)
  stage.color ||= vrkColors.primary
  return stage
}

export function wholeProduction<Production extends Run>(production: Production) {
  fill<(typeof productionLists)[number]>(production, productionLists)
  production.stages.forEach(wholeStage)
  if (production.currentStage) wholeStage(production.currentStage)
  return production
}

/** What runs as part of an order has no line. */
export function wholeInstance(production: ProductionInstance) {
  production.line ??= { name: '-' }
  return wholeProduction(production)
}

export function wholeLine(line: ProductionLine) {
  fill(line, ['sensors'])
  // Inside the answer about a line, what runs on it needn't name it again.
  if (line.currentProductionInstance) wholeProduction(line.currentProductionInstance).line = { id: line.id, name: line.name }
  return line
}

/** A production that is yet to be started has no identifiers, but the same lists. */
export function wholeProposal(proposal: NewProductionInstance) {
  proposal.properties ??= []
  proposal.stages ??= []
  proposal.stages.forEach(stage => wholeStage(stage))
  return proposal
}
