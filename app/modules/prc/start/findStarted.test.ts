/*
 * Checks how a start with a lost response is recognised among stored orders and sub-productions.
 * Each case builds a stored record that matches the sent one, overrides at most one field through
 * `others`, and expects that very record or undefined. The service is mocked, so the cases decide
 * what lists and single reads return.
 */
import type { NewProductionOrder, SubProduction } from '../orders/records'
import { expect, it, vi } from 'vitest'
import { findStartedOrder, findStartedSubProduction } from './findStarted'

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory would otherwise use
 * `server` before it exists.
 */
const server = vi.hoisted(() => ({ getOrder: vi.fn(), getOrders: vi.fn(), getSubProduction: vi.fn() }))
vi.mock('../ProductionOrderService', () => server)

const property = {
  id: 1,
  templateId: 1,
  name: 'Customer order',
  values: [{ value: 'AB-17' }, { value: null }],
  limitInferior: null,
  limitSuperior: 8,
}
/**
 * Differs from `property` in ways that must not prevent a match: another id, an extra `cpk`, and
 * no entry for the null value.
 */
const stored = { ...property, id: 99, values: [{ value: 'AB-17' }], cpk: null }

const order = {
  templateId: 4,
  name: 'Pumps',
  processOrder: '',
  sku: null,
  tags: [{ id: null, description: 'Fair' }],
  notes: null,
  outputItemsNumber: 3,
  properties: [property],
} as unknown as NewProductionOrder
it.each<[string, object, boolean]>([
  ['the order with the same values', {}, true],
  ['no order of another quantity', { outputItemsNumber: 1 }, false],
  ['no order with another value', { properties: [{ ...stored, values: [{ value: 'AB-18' }] }] }, false],
  ['no order for another SKU, of which a list may tell only the code', { sku: { code: 'P-2' } }, false],
])('finds %s after a lost response', async (_, others, isOwn) => {
  const sent = { ...order, sku: { id: 4, code: 'P-1' } } as unknown as NewProductionOrder
  // The stored SKU has lost its id, so only the code can match. `others` comes last to override
  // the matching values.
  const found = { ...sent, id: 7, sku: { code: 'P-1' }, tags: [{ id: 3, description: 'Fair' }], properties: [stored], ...others }
  server.getOrder.mockResolvedValue(found)
  // The first search finds nothing and later ones find the order, as if it had been stored between
  // the two calls of `find`.
  server.getOrders.mockResolvedValueOnce({ results: [] }).mockResolvedValue({ results: [found] })
  const find = findStartedOrder()
  expect(await find(sent)).toBeUndefined()
  expect(await find(sent)).toBe(isOwn ? found : undefined)
})

const stage = { id: 2, sequenceOrderNumber: 1, notes: '', properties: [property], operators: [{ user: { vrkId: 'me' } }] }
const part = { id: 5, instantiated: false, notes: 'Dry', properties: [], stages: [stage] } as unknown as SubProduction
it.each<[string, object, boolean]>([
  ['the start with the same values', {}, true],
  ["no sub-production that hasn't started", { instantiated: false }, false],
  ['no start with other notes', { notes: 'Wet' }, false],
  ['no start with other operators', { stages: [{ ...stage, operators: [] }] }, false],
  ['no start with other values', { stages: [{ ...stage, properties: [{ ...stored, limitSuperior: 9 }] }] }, false],
])('finds %s after a lost response', async (_, others, isOwn) => {
  // The stage has null notes where an empty text was sent, and its property has the stored form;
  // the first case must match all the same.
  const found = { ...part, instantiated: true, stages: [{ ...stage, notes: null, properties: [stored] }], ...others }
  server.getSubProduction.mockResolvedValue(found)
  expect(await findStartedSubProduction(part)).toBe(isOwn ? found : undefined)
})
