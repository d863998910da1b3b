// @vitest-environment node
import { expect, it } from 'vitest'
import { testPlatform } from '../testing.ts'

const { platform, ask, signIn } = await testPlatform()
const token = await signIn('alessia.marangon@valdorsa.example')
const registry = (method: string, path: string, body?: object) => ask(method, `vorkanta-registry/v1/contacts${path}`, token, body)

it('keeps sub-contacts and addresses with their contact', async () => {
  const { body: company } = await registry('POST', '', { isCompany: true, companyName: 'Cantina Belriso' })
  const own = `/${String(company.id)}`
  const { body: person } = await registry('POST', `${own}/subContacts`, { name: 'Ada', surname: 'Test' })
  // The address goes to the person, not to the company, so the deletion below has to reach two
  // levels down.
  const point = await registry('POST', `/${String(person.id)}/points`, { address: 'Via Colli 1', zipCode: '36010' })
  expect((await registry('GET', `${own}/subContacts/${String(person.id)}`)).body.points).toEqual([point.body])

  // Sub-contacts and addresses aren't in the list of contacts, nor found under another contact.
  expect((await registry('GET', '?search=Ada Test')).body.results).toEqual([])
  expect((await registry('GET', `/60001/subContacts/${String(person.id)}`)).status).toBe(404)
  // The address exists, but belongs to the person; asking through another contact must give the
  // same 404 as a missing one.
  expect((await registry('PUT', `/60001/points/${String(point.body.id)}`, { address: 'Via Colli 2', zipCode: '36010' })).status).toBe(404)

  await registry('DELETE', own)
  // The records are read directly, because this must show that the person and the address are
  // really gone, not merely that they can't be reached through the deleted company.
  expect(platform.records.contacts.find(person.id)).toBeUndefined()
  expect(platform.records.points.find(point.body.id)).toBeUndefined()
})
