import type { ProductionInstance } from '../records'
import { expect, it, vi } from 'vitest'
import { prdColors } from '../constants'
import { contrastColor } from '../shared/stage/contrastColor'
import { queryOf } from './linesFilter'
import { lineStatus } from './lineStatus'

vi.mock('@/core/texts/translationsService', async load => ({ ...(await load<object>()), t: (key: string) => key }))

const running = (status: string) => ({ currentStage: { status, color: '#795548', categoryDescription: 'pause' } }) as ProductionInstance

it.each([
  [null, 'idle', 'no_work', undefined],
  // Names entered by users aren't translated, even if they match a text key.
  [running('ACTIVE'), 'running', 'pause', '#795548'],
  [running('PAUSED'), 'paused', 'stage_PAUSED', '#795548'],
])('shows the status of a line: %#', (currentProductionInstance, state, text, color) => {
  expect(lineStatus({ currentProductionInstance })).toMatchObject({ state, text, ...(color && { color }) })
})

it('chooses a readable text colour', () => {
  expect(prdColors.map(contrastColor)).toEqual(['#17303a', ...Array.from({ length: 7 }, () => '#ffffff')])
  expect(['#ffffff', '#ffeb3b', '#000000'].map(contrastColor)).toEqual(['#17303a', '#17303a', '#ffffff'])
})

it('sends the ids of the selected filter values, and no `active` for all lines', () => {
  expect(queryOf({ processOrder: '', skus: [{ id: 's' }], categories: null, active: 'ALL' } as never)).toEqual({ skuId: ['s'] })
  expect(queryOf({ processOrder: 'PO-1', active: false })).toEqual({ processOrder: 'PO-1', active: false })
})
