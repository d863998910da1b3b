// @vitest-environment node
import { expect, it } from 'vitest'
import type { ProductionTemplate, TemplateStage } from '../../app/modules/prd/templates/records.ts'
import type { Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'

const {
  platform: { records },
  ask,
  signIn,
} = await testPlatform()
const service = 'vorkanta-production-templating/v1'
const manager = await signIn('stefano.galvani@valdorsa.example')

const named = (name: string) => records.templates.first(template => template.name === name)!
type Template = Sent<ProductionTemplate>
const send = async (method: string, path: string, body?: object) => {
  const answer = await ask(method, `${service}/${path}`, manager, body)
  return { ...answer, template: answer.body as unknown as Template }
}
const names = ({ stages }: Template) => stages.map(({ name, sequenceOrderNumber }) => `${sequenceOrderNumber} ${name}`)

it('stores a clone as a template of its own, whose properties stay shared', async () => {
  const { template: source } = await send('GET', `productionTemplates/${named('Impeller 40 mm').id}`)
  const property = { name: 'Polish', valueType: 'STRING', required: true, enumValues: [] }
  const { id: _source, ...copy } = source
  const { template: clone } = await send('POST', 'productionTemplates', {
    ...copy,
    name: 'Clone',
    readOnly: true,
    stages: source.stages.map(stage => ({ ...stage, properties: [...stage.properties, property] })),
    properties: source.properties.map(own => ({ ...own, required: false })),
  })
  expect(clone).toMatchObject({ name: 'Clone', readOnly: false, visibilityStatus: 'INSTANTIABLE' })
  expect(clone.id).not.toBe(_source)
  const stageIds = source.stages.map(({ id }) => id)
  expect(clone.stages.some(({ id }) => stageIds.includes(id))).toBe(false)
  // A template can't change another template's property, and a new property is stored only once.
  expect(clone.properties).toEqual(source.properties)
  expect(records.templateProperties.where(({ name }) => name === 'Polish')).toMatchObject([{ ownerTemplateId: clone.id }])

  const polish = clone.stages[0]!.properties.at(-1)!
  const { template: changed } = await send('PUT', `productionTemplates/${clone.id}`, {
    ...clone,
    stages: [{ ...clone.stages[0], properties: [{ ...polish, required: false }] }],
  })
  expect(changed.stages[0]!.properties).toMatchObject([{ id: polish.id, required: false }])
})

it('wants more of a final template than of a draft', async () => {
  const { item } = (await send('GET', `productionTemplates/${named('Steam valve').id}`)).template
  const draft = { name: 'Draft', item, properties: [], stages: [], visibilityStatus: 'DRAFT' }
  expect((await send('POST', 'productionTemplates', draft)).body.violationReport).toHaveProperty('stages')
  expect(Object.keys((await send('POST', 'productionTemplates/draft', {})).body.violationReport as object)).toEqual(['name', 'item'])
  const { template } = await send('POST', 'productionTemplates/draft', { ...draft, stages: [{ sequenceOrderNumber: 1 }] })
  expect(template).toMatchObject({ visibilityStatus: 'DRAFT', stages: [{ name: '', category: null, type: null }] })
})

it('keeps the stages numbered without gaps', async () => {
  const path = `productionTemplates/${named('Shaft 25 mm').id}`
  const { template } = await send('GET', path)
  const [first, second] = template.stages as [Sent<TemplateStage>, Sent<TemplateStage>]
  await send('POST', `${path}/stages`, { ...second, id: undefined, name: 'Grinding', sequenceOrderNumber: 2 })
  expect(names((await send('GET', path)).template)).toEqual(['1 Set-up', '2 Grinding', '3 Turning', '4 Quality control'])
  await send('PUT', `${path}/stages/${first.id}/down`, {})
  await send('DELETE', `${path}/stages/${second.id}`)
  expect(names((await send('GET', path)).template)).toEqual(['1 Grinding', '2 Set-up', '3 Quality control'])
})

it('lists what can be used on a line, by how it is shown', async () => {
  const list = async (query: string) =>
    ((await send('GET', `productionTemplates?${query}`)).body.results as unknown as Template[]).map(({ name }) => name)
  const line = named('Powder coating').itemId
  expect(await list(`itemId=${line}&status=READ_ONLY`)).toEqual(['Powder coating'])
  expect(await list('status=DRAFT&status=HIDDEN')).toEqual(
    expect.arrayContaining(['Ball valve, first series', 'Steam valve with brass seat']),
  )
  expect(await list(`itemId=${named('Shaft 25 mm').itemId}&inherited=true&status=INSTANTIABLE`)).toEqual(['Any turned part', 'Shaft 25 mm'])
  expect((await send('PUT', `productionTemplates/${named('Powder coating').id}/hide`, {})).status).toBe(400)
  expect((await send('DELETE', `productionTemplates/${named('Powder coating').id}`)).status).toBe(400)
})
