import type { ProductionInstance } from '../records'
import { expect, it, vi } from 'vitest'
import { prdColors } from '../constants'
import { readableOn } from '../shared/stage/readableOn'
import { queryOf } from './linesFilter'
import { signOf } from './lineSign'

vi.mock('@/core/texts/translationsService', async load => ({ ...(await load<object>()), t: (key: string) => key }))

const running = (status: string) => ({ currentStage: { status, color: '#795548', categoryDescription: 'pause' } }) as ProductionInstance

it.each([
  [null, 'idle', 'no_work', undefined],
  // Names entered by users aren't translated, even if they match a text key.
  [running('ACTIVE'), 'running', 'pause', '#795548'],
  [running('PAUSED'), 'paused', 'stage_PAUSED', '#795548'],
])('tells how a line is doing: %#', (currentProductionInstance, state, text, color) => {
  expect(signOf({ currentProductionInstance })).toMatchObject({ state, text, ...(color && { color }) })
})

it('writes on every colour so that it can be read', () => {
  expect(prdColors.map(readableOn)).toEqual(['#17303a', ...Array.from({ length: 7 }, () => '#ffffff')])
  expect(['#ffffff', '#ffeb3b', '#000000'].map(readableOn)).toEqual(['#17303a', '#17303a', '#ffffff'])
})

it('asks for lines by the identifiers of what was chosen, and for all without a word', () => {
  expect(queryOf({ processOrder: '', skus: [{ id: 's' }], categories: null, active: 'ALL' } as never)).toEqual({ skuId: ['s'] })
  expect(queryOf({ processOrder: 'PO-1', active: false })).toEqual({ processOrder: 'PO-1', active: false })
})
