// @vitest-environment node
import { expect, it } from 'vitest'
import type { PrcTemplate, PrcTemplateStage, SubProductionTemplate } from '../../app/modules/prc/templates/records.ts'
import type { Sent } from '../records.ts'
import { testPlatform } from '../testing.ts'

/**
 * All tests of the file share this platform and run in sequence, so what one of them stores is
 * still there for the next. The clone of the first test stays, for instance, and must not match
 * the exact lists expected further down.
 */
const {
  platform: { records },
  ask,
  signIn,
} = await testPlatform()
const service = 'vorkanta-production-order-templating/v1'
const manager = await signIn('stefano.galvani@valdorsa.example')
const supervisor = await signIn('paolo.ferrabosco@valdorsa.example')

const idOf = (name: string) => records.orderTemplates.first(template => template.name === name)!.id
/**
 * Sends as the manager unless another token is given. The status isn't checked here: a refused
 * call also returns normally, with the code of the refusal in its body.
 */
async function send<Value = PrcTemplate>(method: string, path: string, body?: object, token = manager) {
  const answer = await ask(method, `${service}/${path}`, token, body)
  return { ...answer, body: answer.body as unknown as Sent<Value> & { code?: number } }
}
const read = async (id: string | number) => (await send('GET', `productionOrderTemplates/${id}`)).body
const names = (entries: { name: string; sequenceOrderNumber: number }[]) =>
  entries.map(({ name, sequenceOrderNumber }) => `${sequenceOrderNumber} ${name}`)

it('stores a clone with parts and stages of its own', async () => {
  const source = await read(idOf('Shafts to drawing'))
  const { body: clone } = await send('POST', 'productionOrderTemplates', {
    ...source,
    id: undefined,
    name: 'Copy',
    visibilityStatus: 'HIDDEN',
    readOnly: true,
    tags: [{ description: 'New word' }],
  })
  // The source is sent with readOnly set to true, but the clone must come back as writable.
  expect(clone).toMatchObject({ name: 'Copy', visibilityStatus: 'HIDDEN', readOnly: false, tags: [{ description: 'New word' }] })
  // Collects the id of each part followed by those of its stages. An equal number of ids with none
  // in common proves that the clone has the same structure without sharing any record.
  const idsOf = ({ subProductionTemplates }: Sent<PrcTemplate>) =>
    subProductionTemplates.flatMap(({ id, stages }) => [id, ...stages.map(stage => stage.id)])
  expect(idsOf(clone)).toHaveLength(idsOf(source).length)
  expect(idsOf(clone).some(id => idsOf(source).includes(id))).toBe(false)
  expect(clone.subProductionTemplates[0]!.stages[0]).toMatchObject({
    name: 'Set-up',
    items: [{ name: 'Lathe TR-60' }],
    properties: [{ name: 'Tool' }],
  })
  // Saving an existing template doesn't change its parts.
  expect(
    (await send('PUT', `productionOrderTemplates/${clone.id}`, { ...clone, subProductionTemplates: [] })).body.subProductionTemplates,
  ).toHaveLength(2)
})

it('clones and deletes a template, and a part of one, with the documents of all three levels', async () => {
  // A snapshot of the list, since the test ends by comparing all documents with it.
  const before = [...records.documents]
  const hasDocument = (owner?: number) => records.documents.first(({ ownerId }) => ownerId === owner) !== undefined
  // Only a template with documents on itself and on its first part will do; otherwise the
  // comparisons below could pass with empty lists.
  const template = records.orderTemplates.first(({ id, subTemplateIds }) => hasDocument(id) && hasDocument(subTemplateIds[0]))!
  const source = await read(template.id)
  const documentsOf = ({ documents, stages }: Sent<SubProductionTemplate>) => [documents, ...stages.map(stage => stage.documents)]
  const levelsOf = (sent: Sent<PrcTemplate>) => [sent.documents, ...sent.subProductionTemplates.flatMap(documentsOf)]
  // Leaves the ids out of the comparison, because a copied document is a record of its own. Name,
  // version name and files must be equal.
  const told = (levels: Sent<PrcTemplate>['documents'][]) =>
    levels.map(documents => documents.map(({ name, defaultVersion }) => [name, defaultVersion?.versionName, defaultVersion?.files]))
  // Two lists with content, the part's own and that of one stage, complete the three levels
  // together with the template's documents.
  expect(documentsOf(source.subProductionTemplates[0]!).filter(({ length }) => length)).toHaveLength(2)

  const { body: clone } = await send('POST', 'productionOrderTemplates', { ...source, id: undefined, name: 'Copy' })
  expect(told(levelsOf(clone))).toEqual(told(levelsOf(source)))
  const [part] = source.subProductionTemplates
  // The copy of the part joins the same template as its source, so it has to be deleted as well
  // before the documents can be as they were.
  const { body: second } = await send<SubProductionTemplate>('POST', 'subProductionTemplates', { ...part, id: undefined, name: 'Copy' })
  expect(told(documentsOf(second))).toEqual(told(documentsOf(part!)))

  // Changes to the copy don't affect the original.
  await send('PUT', `productionOrderTemplates/${clone.id}/documents`, { documents: [] }, await signIn('laura.benassi@valdorsa.example'))
  expect((await read(template.id)).documents).toEqual(source.documents)

  // Deletes on each level separately: a stage, then the rest of its part, then a whole template.
  // Each deletion must take the documents below it along, or the snapshot no longer matches.
  await send('DELETE', `subProductionTemplates/${second.id}/stages/${second.stages[0]!.id}`)
  await send('DELETE', `subProductionTemplates/${second.id}`)
  await send('DELETE', `productionOrderTemplates/${clone.id}`)
  expect([...records.documents]).toEqual(before)
})

it('numbers parts and stages from 1 without gaps', async () => {
  const id = idOf('Set of steam valves')
  const parts = async () => (await read(id)).subProductionTemplates
  const [valves, certificate] = (await parts()) as [Sent<SubProductionTemplate>, Sent<SubProductionTemplate>]
  const { body: copy } = await send<SubProductionTemplate>('POST', 'subProductionTemplates', {
    ...certificate,
    id: undefined,
    name: 'Second certificate',
  })
  // The copy takes the place of its source: Certificate was 2, so the copy becomes 2 and
  // Certificate moves to 3.
  expect(names(await parts())).toEqual(['1 Valves', '2 Second certificate', '3 Certificate'])
  // Moving up swaps the copy with Valves, which becomes 2. Certificate is then deleted from the
  // end, which leaves 1 and 2.
  await send('PUT', `subProductionTemplates/${copy.id}/up`, {})
  await send('DELETE', `subProductionTemplates/${certificate.id}`)
  expect(names(await parts())).toEqual(['1 Second certificate', '2 Valves'])

  const path = `subProductionTemplates/${valves.id}/stages`
  // With the number 1 the new stage goes before Kitting, and the others move back by one.
  const { body: stage } = await send<PrcTemplateStage>('POST', path, {
    ...valves.stages[0],
    id: undefined,
    name: 'Marking',
    sequenceOrderNumber: 1,
    items: [],
  })
  expect(stage).toMatchObject({ sequenceOrderNumber: 1, items: [], documents: [] })
  await send('PUT', `${path}/${stage.id}/down`, {})
  // Valves is now the second part, hence the index 1. The step down has swapped Marking with
  // Kitting.
  expect(names((await parts())[1]!.stages)).toEqual(['1 Kitting', '2 Marking', '3 Assembly'])
  // Removes Kitting and Assembly, so that Marking is the last stage left. A part must keep one
  // stage, and its deletion is refused with 112.
  for (const { id } of valves.stages) await send('DELETE', `${path}/${id}`)
  expect((await send('DELETE', `${path}/${stage.id}`)).body.code).toBe(112)
})

it('keeps what is read-only, and lets only planners write', async () => {
  const kit = await read(idOf('Spare parts kit'))
  // The manager may write templates, so the code 110 comes from the template being read-only. The
  // supervisor is refused with 403 for lack of the right.
  expect((await send('PUT', `productionOrderTemplates/${kit.id}/hide`, {})).body.code).toBe(110)
  expect((await send('DELETE', `subProductionTemplates/${kit.subProductionTemplates[0]!.id}`)).body.code).toBe(110)
  expect((await send('POST', 'productionOrderTemplates', kit, supervisor)).status).toBe(403)
  // Reads as the supervisor, who can't write templates but can list them.
  const list = async (query: string) =>
    (await send<{ results: { name: string }[] }>('GET', `productionOrderTemplates?${query}`, undefined, supervisor)).body.results.map(
      ({ name }) => name,
    )
  expect(await list('status=READ_ONLY')).toEqual(['Spare parts kit'])
  expect(await list('status=DRAFT')).toEqual(['Pump skid with control cabinet'])
  expect(await list('inherited=true&status=INSTANTIABLE&tag=Painting')).toEqual(['Covers in a customer’s colour'])
})

it('wants a name and a business unit of a draft, and no draft of what is final', async () => {
  // The violations are reported one step at a time here: first the missing name, and once there is
  // a name, the missing business unit.
  expect((await send('POST', 'productionOrderTemplates/draft', {})).body).toHaveProperty('violationReport.name')
  expect((await send('POST', 'productionOrderTemplates/draft', { name: 'x' })).body).toHaveProperty('violationReport.BUSINESS_UNIT')
  const final = await read(idOf('Shafts to drawing'))
  // Saving as a draft would turn a finished template back into one, which the code 111 refuses.
  expect((await send('PUT', `productionOrderTemplates/${final.id}/draft`, final)).body.code).toBe(111)
})
