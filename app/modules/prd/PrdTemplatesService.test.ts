import type { TemplateDraft, TemplateId } from './templates/records'
import { expect, it, vi } from 'vitest'
import * as PrdTemplatesService from './PrdTemplatesService'

const id = 7 as unknown as TemplateId
const draft = { id, name: 'Shaft', item: null, properties: [], stages: [], visibilityStatus: 'DRAFT' } satisfies TemplateDraft

it.each([
  ['read', () => PrdTemplatesService.getTemplateById(id)],
  ['saved', () => PrdTemplatesService.saveTemplate(draft)],
  ['saved as a draft', () => PrdTemplatesService.saveAsDraftTemplate(draft)],
  ['hidden', () => PrdTemplatesService.hideTemplateById(id)],
  ['shown again', () => PrdTemplatesService.makeVisibleTemplateById(id)],
])('sorts the stages of a template when it is %s', async (_, ask) => {
  vi.stubGlobal('fetch', () =>
    Promise.resolve(Response.json({ ...draft, stages: [2, 3, 1].map(sequenceOrderNumber => ({ sequenceOrderNumber })) })),
  )
  expect((await ask()).stages.map(({ sequenceOrderNumber }) => sequenceOrderNumber)).toEqual([1, 2, 3])
})
