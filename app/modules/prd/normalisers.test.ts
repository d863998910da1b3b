import type { NewProductionInstance, ProductionInstance, ProductionLine } from './records'
import { expect, it } from 'vitest'
import { vrkColors } from '@/core/constants'
import { normaliseInstance, normaliseLine, normaliseProposal } from './normalisers'

it('gives lists to whatever has none, and its line to what runs there', () => {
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

it('a proposal whose stages come without their lists can be completed', () =>
  expect(normaliseProposal({ stages: [{ name: 'Set-up', ipcList: null }] } as unknown as NewProductionInstance)).toMatchObject({
    properties: [],
    stages: [{ ipcList: [], properties: [] }],
  }))

it('shows a part of an order, which runs on no line, like any other production', () => {
  expect(normaliseInstance({ id: 3 } as unknown as ProductionInstance)).toMatchObject({ line: { name: '-' }, stages: [] })
})
