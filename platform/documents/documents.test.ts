// @vitest-environment node
import { expect, it } from 'vitest'
import { people } from '../demo/people.ts'
import { testPlatform } from '../testing.ts'

const { platform, ask, signIn } = await testPlatform()
const admin = await signIn('laura.benassi@valdorsa.example')
const reader = await signIn('hans.oberleitner@valdorsa.example')
const dctx = (method: string, path: string, body?: object, token = admin) => ask(method, `vorkanta-dctx/v1/${path}`, token, body)

async function upload(content: string, name = 'plan.txt') {
  const form = new FormData()
  form.append('file', new File([content], name))
  const response = await fetch(`${platform.address}/vorkanta-dctx/v1/documents/upload`, {
    method: 'POST',
    headers: { Authorization: admin },
    body: form,
  })
  return { status: response.status, body: (await response.json()) as { id: number; name: string; size: number } }
}
const file = { ...(await upload('N10 G54')).body, languages: [{ id: 'it' }] }
const version = (versionName: string, rest: object = {}) => ({ versionName, files: [file], ...rest })
const document = { name: { en: 'Test' }, tags: [{ id: null, description: 'Manual' }], items: [{ id: 10_001 }], skus: [], hidden: false }

interface Stored {
  id: number
  versions: { id: number; hidden: boolean }[]
  defaultVersion: { versionName: string } | null
}
const save = async (versions: object[]) => (await dctx('POST', 'documents', { ...document, versions })).body as unknown as Stored

it('derives the default version, and shows a hidden one as soon as it is the default', async () => {
  const { id, versions } = await save([version('2', { hidden: true }), version('1', { defaultVersion: true })])
  const [second, first] = versions.map(entry => `documents/${id}/versions/${entry.id}`)
  expect((await dctx('DELETE', first!)).status).toBe(400)
  expect((await dctx('PUT', `${first}/hide`)).status).toBe(400)

  await dctx('PUT', `documents/${id}/defaultVersionSet`, { defaultVersionId: versions[0]!.id })
  expect((await dctx('GET', `documents/${id}`)).body).toMatchObject({ defaultVersion: { versionName: '2', hidden: false } })
  expect((await dctx('DELETE', first!)).status).toBe(200)
  expect((await dctx('PUT', first!, version('1'))).status).toBe(404)
  expect((await dctx('DELETE', second!)).status).toBe(400)
  expect((await save([version('1')])).defaultVersion).toBeNull()
})

it('shows readers the visible documents that name them, without hidden versions', async () => {
  const { id } = await save([version('2', { hidden: true }), version('1', { defaultVersion: true })])
  const read = async () => (await dctx('GET', `documents/${id}`, undefined, reader)).body as unknown as Stored
  expect(await read()).toMatchObject({ code: 40 })

  const { results } = (await dctx('GET', `documents/${id}/assignableUsers`)).body
  const readers = people.filter(({ group, roles }) => group === 'Meccanica Valdorsa' && roles.includes('USER.DCTX.DCTX_CONSUMER'))
  expect(results!.map(({ firstName, surname }) => `${String(firstName)} ${String(surname)}`)).toEqual(readers.map(({ name }) => name))
  await dctx('PUT', `documents/${id}/users`, { users: results })
  expect((await read()).versions).toMatchObject([{ versionName: '1' }])

  expect((await dctx('PUT', `documents/${id}/hide`, undefined, reader)).status).toBe(403)
  await dctx('PUT', `documents/${id}/hide`)
  expect(await read()).toMatchObject({ code: 40 })
})

it('finds what has expired by the default version alone', async () => {
  const past = { expirationTime: Date.now() - 1000 }
  const isExpired = async (versions: object[]) => {
    const { id } = await save(versions)
    const { results } = (await dctx('GET', 'documents?expired=true&search=Test')).body
    return results!.some(found => found.id === id)
  }
  expect(await isExpired([version('1', { defaultVersion: true, ...past })])).toBe(true)
  expect(await isExpired([version('2', { defaultVersion: true }), version('1', past)])).toBe(false)
})

it('stores no version without its files, and then nothing of the form', async () => {
  const { id } = await save([version('1')])
  const { body: stored } = await dctx('GET', `documents/${id}`)
  for (const files of [[], [{ languages: [] }]]) {
    expect((await dctx('PUT', `documents/${id}`, { ...document, id, versions: [version('2'), version('1', { files })] })).status).toBe(400)
    expect((await dctx('POST', `documents/${id}/versions`, version('2', { files }))).status).toBe(400)
  }
  expect((await dctx('GET', `documents/${id}`)).body).toEqual(stored)
  expect((await upload('')).status).toBe(400)
  expect((await upload('x'.repeat(10_485_761))).status).toBe(400)
})

it('sends a file to be kept, whole or in parts, to whoever has a good token', async () => {
  const fetchFile = (token: string, range = '') =>
    fetch(`${platform.address}/vorkanta-dctx/v1/documents/${file.id}/file?Authorization=${token}`, { headers: range ? { range } : {} })
  const whole = await fetchFile(admin)
  expect(await whole.text()).toBe('N10 G54')
  expect(Object.fromEntries(whole.headers)).toMatchObject({
    'x-content-type-options': 'nosniff',
    'accept-ranges': 'bytes',
    'content-disposition': "attachment; filename*=UTF-8''plan.txt",
    'content-security-policy': expect.stringContaining('sandbox') as string,
  })
  expect((await fetchFile('wrong')).status).toBe(401)
  for (const [range, status, text] of [
    ['bytes=0-2', 206, 'N10'],
    ['bytes=4-', 206, 'G54'],
    ['bytes=-2', 206, '54'],
    ['bytes=9-', 416, ''],
    ['lines=1', 200, 'N10 G54'],
  ] as const) {
    const part = await fetchFile(admin, range)
    expect([range, part.status, await part.text()]).toEqual([range, status, text])
  }
})

it('keeps the documents of an order, its parts and stages, which begin with those of the template', async () => {
  const order = (path: string, method = 'GET', body?: object) => ask(method, `vorkanta-production-order/v1/${path}`, admin, body)
  const template = platform.records.orderTemplates.get(131_001)
  const drawing = { name: { en: 'Drawing' }, versions: [{ defaultVersion: true, files: [file] }] }
  const [part] = template.subTemplateIds
  const { id: templateStage } = platform.records.subTemplates.get(part).stages[0]!
  await ask('PUT', `vorkanta-production-order-templating/v1/subProductionTemplates/${part}/stages/${templateStage}/documents`, admin, {
    documents: [drawing],
  })

  const { body: started } = await order('productionOrders', 'POST', { templateId: template.id, name: 'Test' })
  const run = platform.records.productions.get((started.subProductions as { id: number }[])[0]!.id)
  const path = `subProductions/${run.id}/stages/${run.stages[0]!.id}/documents`
  const read = async () =>
    (await ask('GET', `vorkanta-production/v1/productionInstances/${run.id}/stages/${run.stages[0]!.id}/documents`, admin)).body.results!
  expect(await read()).toMatchObject([{ name: { en: 'Drawing' }, defaultVersion: { versionName: '1' } }])

  // When one document is invalid, none of the list is saved.
  const stored = await read()
  expect((await order(path, 'PUT', { documents: [drawing, { name: {} }] })).status).toBe(400)
  expect(await read()).toEqual(stored)
  expect((await order(path, 'PUT', { documents: [{ ...drawing, name: { en: 'Plan' } }] })).body.results).toMatchObject([
    { name: { en: 'Plan' } },
  ])
  expect((await read()).length).toBe(1)
  await order(path, 'PUT', { documents: [] })
  expect(await read()).toEqual([])
})

it('always has a default version', async () => {
  const { id, versions } = await save([version('1', { defaultVersion: true })])
  const set = (defaultVersion: boolean) =>
    dctx('PUT', `documents/${id}/versions/${versions[0]!.id}`, { ...version('2'), id: versions[0]!.id, defaultVersion })
  expect([(await set(false)).status, (await set(true)).status]).toEqual([400, 200])
})
