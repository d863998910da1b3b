/*
 * Checks how a production proposal is filled before a start: speeds and factors from a SKU, limits
 * on properties, and empty values to enter. The functions for defaults and limits write into the
 * object they get, so those tests work on a draft of the proposal. `withoutValues` and
 * `withEmptyValues` return new objects instead.
 */
import type { Sku } from '@/items/records'
import type { InstanceProperty, NewProductionInstance, StageInstance } from '../records'
import { expect, it } from 'vitest'
import { draftOf } from '@/core/forms/draft'
import { plannedPieces, applyDefaults, applyLimits, applySkuDefaults, templateIdsOf, withoutValues, withEmptyValues } from './proposal'

const id = (value: unknown) => value as never
const property = (templateId: number, rest: Partial<InstanceProperty> = {}) =>
  ({
    id: id(templateId),
    templateId: id(templateId),
    limitInferior: 1,
    limitSuperior: 2,
    values: [{ value: 'old' }, { value: 'older' }],
    ...rest,
  }) as InstanceProperty

/**
 * Template property 1 occurs twice, on the production and on the second stage, so that limits can
 * be seen to reach both. The TEMPORAL stage has no target speed and must never get one.
 */
const proposal = {
  theoreticalSpeed: 4,
  conversionFactor: 1,
  properties: [property(1)],
  stages: [
    { type: 'TEMPORAL', targetSpeed: null, expectedPiecesNumber: null, properties: [property(2, { array: true, arrayDimension: 3 })] },
    { type: 'PIECES_PRODUCTION', targetSpeed: 3, expectedPiecesNumber: 40, properties: [property(1), property(3)] },
    { type: 'PIECES_PRODUCTION', targetSpeed: 3, expectedPiecesNumber: 35, properties: [] },
  ] as unknown as StageInstance[],
} as unknown as NewProductionInstance

/**
 * Spelled out as null, since `applyDefaults` treats null as having no value and keeps the present
 * one.
 */
const none = { theoreticalSpeed: null, conversionFactor: null, targetSpeed: null } as const
const on = (lineId: number, values: object) => ({ ...none, ...values, line: { id: lineId } })
const sku = (values: object, lineAssociations: object[] = []) => ({ ...none, ...values, lineAssociations }) as unknown as Sku

it.each<[what: string, skus: Sku[], speed: number | null, factor: number, target: number | null]>([
  ['nothing of a SKU without values', [sku({})], 4, 1, 3],
  ['the SKU’s values before the template’s', [sku({ theoreticalSpeed: 10, conversionFactor: 2, targetSpeed: 9 })], 10, 2, 9],
  ['those on this line before the SKU’s', [sku({ theoreticalSpeed: 10, targetSpeed: 9 }, [on(7, { targetSpeed: 5 })])], 10, 1, 5],
  ['nothing of another line', [sku({ theoreticalSpeed: 10 }, [on(8, { theoreticalSpeed: 5 })])], 10, 1, 3],
  ['of a second SKU only what it has', [sku({ theoreticalSpeed: 10 }), sku({ conversionFactor: 6 })], 10, 6, 3],
  ['also a speed of 0', [sku({ theoreticalSpeed: 0 })], 0, 1, 3],
])('takes %s', (_, skus, speed, factor, target) => {
  const draft = draftOf(proposal)
  // SKUs are applied in turn to the same draft, so a later one overwrites just the values it has.
  for (const chosen of skus) applySkuDefaults(draft, chosen, id(7))
  expect([draft.theoreticalSpeed, draft.conversionFactor]).toEqual([speed, factor])
  expect(draft.stages.map(({ targetSpeed }) => targetSpeed)).toEqual([null, target, target])
})

// The proposal has no target speed of its own, only its stages do. The 9 from the SKU therefore
// stays, while speed and factor return to 4 and 1.
it('restores the template’s values when the SKU is removed', () => {
  const draft = draftOf(proposal)
  applySkuDefaults(draft, sku({ theoreticalSpeed: 10, conversionFactor: 2, targetSpeed: 9 }), id(7))
  applyDefaults(draft, proposal)
  expect([draft.theoreticalSpeed, draft.conversionFactor, draft.stages[1]!.targetSpeed]).toEqual([4, 1, 9])
})

it('applies the limits of a SKU to all matching properties', () => {
  const draft = draftOf(proposal)
  expect(templateIdsOf(draft)).toEqual([1, 2, 1, 3])
  // A limit of null is applied too: it removes the upper limit of 2 instead of keeping it.
  applyLimits(draft, [{ propertyId: id(1), limitInferior: 5, limitSuperior: null }])
  const limits = [draft, ...draft.stages].flatMap(({ properties }) =>
    properties.map(({ limitInferior, limitSuperior }) => [limitInferior, limitSuperior]),
  )
  expect(limits).toEqual([
    [5, null],
    [1, 2],
    [5, null],
    [1, 2],
  ])
})

// A plain property gets one entry, an array as many as its dimension, here three. Both old values
// are gone.
it('starts with an empty entry for each value', () => {
  const { properties, stages } = withoutValues(proposal)
  expect([properties[0]!, stages[0]!.properties[0]!].map(({ values }) => values)).toEqual([
    [{ value: null }],
    [{ value: null }, { value: null }, { value: null }],
  ])
  // The stage without a number counts as 0, so 0 + 40 + 35 gives 75.
  expect(plannedPieces(proposal)).toBe(75)
})

it('restores the original limits before applying those of another SKU', () => {
  const draft = draftOf({ properties: [property(1), property(2)] })
  // The same map has to go into both calls. It is keyed by the property objects themselves, so the
  // draft must stay the same as well.
  const replaced = new Map()
  const limitsOf = () => draft.properties.map(({ limitInferior, limitSuperior }) => [limitInferior, limitSuperior])
  applyLimits(draft, [{ propertyId: id(1), limitInferior: 5, limitSuperior: 6 }], replaced)
  expect(limitsOf()).toEqual([
    [5, 6],
    [1, 2],
  ])
  // Property 1 gets back its 1 and 2 from the map before property 2 is changed.
  applyLimits(draft, [{ propertyId: id(2), limitInferior: 7, limitSuperior: 8 }], replaced)
  expect(limitsOf()).toEqual([
    [1, 2],
    [7, 8],
  ])
})

// Empty entries are added at the end: two for one value, none for three, three for an empty list.
// A null already there counts as an entry and keeps its position.
it.each<[values: (string | null)[], room: (string | null)[]]>([
  [['a'], ['a', null, null]],
  [
    [null, 'b', null],
    [null, 'b', null],
  ],
  [[], [null, null, null]],
])('keeps the values %j and adds empty ones up to three', (values, room) => {
  const filled = withEmptyValues(property(1, { array: true, arrayDimension: 3, values: values.map(value => ({ value })) }))
  expect(filled.values.map(({ value }) => value)).toEqual(room)
})
