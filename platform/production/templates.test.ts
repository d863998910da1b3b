// @vitest-environment node
import { expect, it } from 'vitest'
import type { ProductionTemplate, TemplateStage } from '../../app/modules/prd/templates/records.ts'
import type { Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'

/**
 * All tests share this platform, so whatever one of them stores is still there for the next.
 */
const {
  platform: { records },
  ask,
  signIn,
} = await testPlatform()
const service = 'vorkanta-production-templating/v1'
const manager = await signIn('stefano.galvani@valdorsa.example')

/**
 * Looks records up by name, so that no test depends on fixed ids. A wrong name gives undefined and
 * fails at the first use.
 */
const named = (name: string) => records.templates.first(template => template.name === name)!
type Template = Sent<ProductionTemplate>
/**
 * Offers the body typed as a template too. For lists and refusals that type doesn't fit, so those
 * tests read body instead.
 */
const send = async (method: string, path: string, body?: object) => {
  const answer = await ask(method, `${service}/${path}`, manager, body)
  return { ...answer, template: answer.body as unknown as Template }
}
/**
 * Joins number and name, as in "2 Grinding", so that one comparison covers both the order and the
 * numbering.
 */
const names = ({ stages }: Template) => stages.map(({ name, sequenceOrderNumber }) => `${sequenceOrderNumber} ${name}`)

it('stores a clone as a template of its own, whose properties stay shared', async () => {
  const { template: source } = await send('GET', `productionTemplates/${named('Impeller 40 mm').id}`)
  const property = { name: 'Polish', valueType: 'STRING', required: true, enumValues: [] }
  const { id: _source, ...copy } = source
  // Sends three things that must not be taken over: the read-only flag, the ids of the source's
  // stages, and a changed setting of properties that the source owns. The new property is added to
  // every stage; the first one stores it and the later ones find it by its name.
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
  // Stage ids are matched only against the stages of the template being saved, and a new one has
  // none yet, so each stage gets a new id.
  expect(clone.stages.some(({ id }) => stageIds.includes(id))).toBe(false)
  // A template can't change another template's property, and a new property is stored only once.
  expect(clone.properties).toEqual(source.properties)
  // Matching against an array also compares its length, so a second property of this name would
  // fail here.
  expect(records.templateProperties.where(({ name }) => name === 'Polish')).toMatchObject([{ ownerTemplateId: clone.id }])

  const polish = clone.stages[0]!.properties.at(-1)!
  // The clone owns this property, so unlike the shared ones above it can be changed. The property
  // is sent with its id, and the other stages and properties are dropped by leaving them out.
  const { template: changed } = await send('PUT', `productionTemplates/${clone.id}`, {
    ...clone,
    stages: [{ ...clone.stages[0], properties: [{ ...polish, required: false }] }],
  })
  expect(changed.stages[0]!.properties).toMatchObject([{ id: polish.id, required: false }])
})

it('wants more of a final template than of a draft', async () => {
  const { item } = (await send('GET', `productionTemplates/${named('Steam valve').id}`)).template
  const draft = { name: 'Draft', item, properties: [], stages: [], visibilityStatus: 'DRAFT' }
  // The status in the body doesn't matter: the path without "draft" asks for a final template,
  // which needs at least one stage.
  expect((await send('POST', 'productionTemplates', draft)).body.violationReport).toHaveProperty('stages')
  expect(Object.keys((await send('POST', 'productionTemplates/draft', {})).body.violationReport as object)).toEqual(['name', 'item'])
  // A draft may hold a stage with nothing but a number: the missing name becomes an empty text,
  // and category and type become null.
  const { template } = await send('POST', 'productionTemplates/draft', { ...draft, stages: [{ sequenceOrderNumber: 1 }] })
  expect(template).toMatchObject({ visibilityStatus: 'DRAFT', stages: [{ name: '', category: null, type: null }] })
})

it('keeps the stages numbered without gaps', async () => {
  const path = `productionTemplates/${named('Shaft 25 mm').id}`
  const { template } = await send('GET', path)
  const [first, second] = template.stages as [Sent<TemplateStage>, Sent<TemplateStage>]
  // Order 2 means index 1, so the new stage goes between the first two and Turning moves from 2 to
  // 3.
  await send('POST', `${path}/stages`, { ...second, id: undefined, name: 'Grinding', sequenceOrderNumber: 2 })
  expect(names((await send('GET', path)).template)).toEqual(['1 Set-up', '2 Grinding', '3 Turning', '4 Quality control'])
  // Set-up goes from place 1 to 2, behind Grinding. Removing Turning from place 3 then leaves a
  // gap that Quality control fills, as numbers are counted from positions.
  await send('PUT', `${path}/stages/${first.id}/down`, {})
  await send('DELETE', `${path}/stages/${second.id}`)
  expect(names((await send('GET', path)).template)).toEqual(['1 Grinding', '2 Set-up', '3 Quality control'])
})

it('lists what can be used on a line, by how it is shown', async () => {
  const list = async (query: string) =>
    ((await send('GET', `productionTemplates?${query}`)).body.results as unknown as Template[]).map(({ name }) => name)
  const line = named('Powder coating').itemId
  expect(await list(`itemId=${line}&status=READ_ONLY`)).toEqual(['Powder coating'])
  // Two values of status widen the list. Other tests may add drafts, so only these two names are
  // required.
  expect(await list('status=DRAFT&status=HIDDEN')).toEqual(
    expect.arrayContaining(['Ball valve, first series', 'Steam valve with brass seat']),
  )
  // The exact array also checks the sorting by name. The inherited flag is what lets templates of
  // items above this line in.
  expect(await list(`itemId=${named('Shaft 25 mm').itemId}&inherited=true&status=INSTANTIABLE`)).toEqual(['Any turned part', 'Shaft 25 mm'])
  // This template is read-only, so hiding and deleting it are both refused before anything
  // changes.
  expect((await send('PUT', `productionTemplates/${named('Powder coating').id}/hide`, {})).status).toBe(400)
  expect((await send('DELETE', `productionTemplates/${named('Powder coating').id}`)).status).toBe(400)
})

it('never gives the id of a value to another one', async () => {
  const property = { name: 'Grade', valueType: 'ENUM', enumValues: [{ value: 'A' }, { value: 'B' }] }
  const { template: source } = await send('GET', `productionTemplates/${named('Impeller 40 mm').id}`)
  // Works on a copy, which becomes the owner of the new property and may therefore change its
  // values later.
  const { template } = await send('POST', 'productionTemplates', { ...source, id: undefined, name: 'Graded', properties: [property] })
  const valuesOf = ({ properties }: Template) => properties[0]!.enumValues
  const save = async (enumValues: object[]) =>
    valuesOf(
      (await send('PUT', `productionTemplates/${template.id}`, { ...template, properties: [{ ...template.properties[0], enumValues }] }))
        .template,
    )
  const [first, second] = valuesOf(template)
  // The value B is sent with its id and keeps it, while C has none and gets a new one. If ids were
  // derived from the values still present, C could get the one that A had.
  const shorter = await save([second!, { value: 'C' }])
  const longer = await save([...shorter, { value: 'D' }])
  expect(longer.map(({ value }) => value)).toEqual(['B', 'C', 'D'])
  // Four different ids: that of the removed A and those of B, C and D.
  expect(new Set([first, ...longer].map(value => value!.id)).size).toBe(4)
})

it('finds a property by its very name first, and takes no other one of that name', async () => {
  records.templateProperties.add({ name: 'Torque', ownerTemplateId: named('Shaft 25 mm').id })
  const { body } = await send('GET', 'templateProperties?search=torque&lim=3')
  expect(body.results![0]).toMatchObject({ name: 'Torque', valueType: 'STRING' })
  const { template } = await send('GET', `productionTemplates/${named('Impeller 40 mm').id}`)
  const count = [...records.templates].length
  // The name is in lower case on purpose, as names are compared without regard to case.
  const save = (valueType: string) =>
    send('POST', 'productionTemplates', { ...template, id: undefined, name: 'Tight', properties: [{ name: 'torque', valueType }] })
  // A property of that name exists with the type STRING, so NUMERIC is refused. The fault is
  // listed under the stored spelling, not the one sent.
  expect((await save('NUMERIC')).body.violationReport).toHaveProperty('Torque')
  // The refusal has to come before the template is stored, so the count is the same as before.
  expect([...records.templates]).toHaveLength(count)
  expect((await save('STRING')).template.properties).toMatchObject([{ name: 'Torque' }])
})

it('passes the properties of a deleted template on to one that uses them', async () => {
  const { template: source } = await send('GET', `productionTemplates/${named('Impeller 40 mm').id}`)
  const copy = { ...source, id: undefined, name: 'First', properties: [{ name: 'Weight', valueType: 'NUMERIC' }] }
  const { template: first } = await send('POST', 'productionTemplates', copy)
  // The second template is sent the property with its id, so both use the same record, still owned
  // by the first.
  const { template: second } = await send('POST', 'productionTemplates', { ...first, id: undefined, name: 'Second' })
  await send('DELETE', `productionTemplates/${first.id}`)
  const [weight] = (await send('GET', `productionTemplates/${second.id}`)).template.properties
  // The stored owner no longer exists, so the first template found that uses the property takes
  // its place.
  expect(weight!.ownerTemplate).toEqual({ id: second.id, name: 'Second' })
  // Changing a setting shows that the new owner may really write to the property, not just that it
  // is displayed as the owner.
  const { template: saved } = await send('PUT', `productionTemplates/${second.id}`, {
    ...second,
    properties: [{ ...weight, required: true }],
  })
  expect(saved.properties).toMatchObject([{ id: weight!.id, required: true }])
})

it('keeps a stage category that a template, a part of an order template or a production uses', async () => {
  const [template, part, run, unused] = ['A', 'B', 'C', 'D'].map(description =>
    records.stageCategories.add({ description, color: '#00BCD4' }),
  )
  // Only the fields that matter for the use of a category are filled in, hence the cast. Without
  // an argument it takes the first category.
  const stage = ({ id: categoryId } = template!) => [{ categoryId, propertyIds: [], ipcPropertyIds: [] }] as never
  const added = [
    [records.templates, records.templates.add({ itemId: named('Impeller 40 mm').itemId, stages: stage() })],
    [records.subTemplates, records.subTemplates.add({ stages: stage(part) })],
    [records.productions, records.productions.add({ stages: stage(run) })],
  ] as const
  const admin = await signIn('laura.benassi@valdorsa.example')
  const { body } = await ask('GET', `${service}/stageCategories?search=`, admin)
  const deletable = new Map(body.results!.map(entry => [entry.id, entry.deletable]))
  expect([template, part, run, unused].map(category => deletable.get(category!.id))).toEqual([false, false, false, true])
  // These records are incomplete, so they are taken out again rather than left on the shared
  // platform.
  for (const [rows, row] of added) rows.remove(row as never)
})
