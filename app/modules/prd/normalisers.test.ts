import type { NewProductionInstance, ProductionInstance, ProductionLine } from './records'
import { expect, it } from 'vitest'
import { vrkColors } from '@/core/constants'
import { normaliseInstance, normaliseLine, normaliseProposal } from './normalisers'

it('adds missing lists, and the line to its current production', () => {
  const stage = { id: 1, breaks: null, noteList: [{ id: 2 }] }
  const line = normaliseLine({
    id: 7,
    name: 'Press',
    currentProductionInstance: { stages: [stage], currentStage: { id: 1 }, users: null },
  } as unknown as ProductionLine)
  expect(line.sensors).toEqual([])
  expect(line.currentProductionInstance).toMatchObject({
    line: { id: 7, name: 'Press' },
    properties: [],
    users: [],
    requestIds: [],
    stages: [{ breaks: [], goodPiecesSamplings: [], noteList: [{ id: 2 }], color: vrkColors.primary }],
    currentStage: { ipcList: [] },
  })
  expect(normaliseLine({ id: 7, currentProductionInstance: null } as unknown as ProductionLine).currentProductionInstance).toBeNull()
})

it('completes a proposal whose stages have no lists', () =>
  expect(normaliseProposal({ stages: [{ name: 'Set-up', ipcList: null }] } as unknown as NewProductionInstance)).toMatchObject({
    properties: [],
    stages: [{ ipcList: [], properties: [] }],
  }))

it('adds a placeholder for the line of a sub-production', () => {
  expect(normaliseInstance({ id: 3 } as unknown as ProductionInstance)).toMatchObject({ line: { name: '-' }, stages: [] })
})
