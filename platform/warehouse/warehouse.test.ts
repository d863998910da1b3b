// @vitest-environment node
import { beforeEach, expect, it } from 'vitest'
import type { Sent } from '../records.ts'
import type { Movement, Product } from '../../app/modules/wrh/records.ts'
import { compares } from '../services/warehouse.ts'
import { testPlatform } from '../testing.ts'

/**
 * One platform serves all tests of this file, so products, movements and stock pile up from test
 * to test. Requests change them over HTTP, while `records` lets a test look at the stored data
 * directly.
 */
const { platform, ask, signIn } = await testPlatform()
const { items, contacts, products, movements } = platform.records
const token = await signIn('alessia.marangon@valdorsa.example')
const api = (method: string, path: string, body?: object, language = 'en') =>
  ask(method, `vorkanta-warehouse/v1/${path}`, token, body, { 'Accept-Language': language })

/**
 * The group is needed because 'Raw materials' exists in group 12 and in group 42. A name that
 * isn't found throws here, before any test runs.
 */
const named = (name: string, groupId = 12) => items.first(item => item.name === name && item.groupId === groupId)!.id
const [raw, spare, foreign] = [named('Raw materials'), named('Spare parts'), named('Raw materials', 42)]
/**
 * The cast only satisfies the type checker: the second round reads the flag `customer`.
 */
const [supplier, customer] = ['supplier', 'customer'].map(kind => contacts.first(contact => contact[kind as 'supplier'])!.id)

/**
 * The angle brackets show that reports escape names: `<2 m>` has to come back as `&#60;2 m&#62;`.
 */
const steel = { name: 'Bar <2 m>', code: 'T-1', uom: 'm', productAttributeList: [{ name: 'Diameter', value: '7,5', uom: 'mm' }] }
/**
 * `qty` is unknown so that a test can also send what isn't a number.
 */
const deposit = (product: object, qty: unknown) => ({
  type: 'IN',
  supplierUUID: supplier,
  warehouseDestinationId: raw,
  movementTimestamp: 5,
  product,
  qty,
})
const post = (lines: object[], language?: string) => api('POST', 'movements', { movements: lines }, language)
/**
 * A warehouse whose stock drops to zero loses its entry, so a product that is used up gives `{}`
 * and not a zero.
 */
const stockOf = async (id: number) =>
  Object.fromEntries(
    ((await api('GET', `products/${id}`)).body as unknown as Sent<Product>).productQuantity.map(({ warehouse, qty }) => [
      warehouse.name,
      qty,
    ]),
  )

/** 10 m of it lie in the first warehouse. */
let id = 0
// The expected stocks all start from exactly 10 m, so this deposit has to create a new product for
// each test instead of adding to the last one.
beforeEach(async () => {
  const { body } = await post([deposit(steel, 10)])
  id = Number((body.movements as Sent<Movement>[])[0]!.product.id)
})

/**
 * `rest` is spread last and therefore replaces defaults, as when a customer takes the place of the
 * destination warehouse.
 */
const pick = (qty: unknown, rest: object = {}) => ({
  type: 'OUT',
  warehouseSourceId: raw,
  warehouseDestinationId: spare,
  movementTimestamp: 6,
  productId: id,
  qty,
  uom: 'm',
  ...rest,
})

// An object as the third value is the stock after success, a list holds the complaints of a
// refused request. The lines come from functions because `id` is still 0 when this table is built.
// Lines count in their order: of two picks of 6 m, the first leaves 10 - 6 = 4, so only row 2
// falls short, with 4 m available.
it.each<[string, () => object[], Record<string, number> | string[]]>([
  ['to another warehouse', () => [pick(4.1), pick(4.2)], { 'Raw materials': 1.7, 'Spare parts': 8.3 }],
  ['to a customer, all there is', () => [pick(10, { warehouseDestinationId: null, customerUUID: customer })], {}],
  ['with a deposit of more', () => [{ ...deposit({}, 2.5), productId: id }], { 'Raw materials': 12.5 }],
  ['of more than there is', () => [pick(11)], ['Row 1, Bar &#60;2 m&#62;: only 10 m available.']],
  ['of more in two lines', () => [pick(6), pick(6)], ['Row 2, Bar &#60;2 m&#62;: only 4 m available.']],
  [
    'where there is none',
    () => [pick(1, { warehouseSourceId: spare, warehouseDestinationId: raw })],
    ['Row 1, Bar &#60;2 m&#62;: none available.'],
  ],
  ['in another unit', () => [pick(1), pick(1, { uom: 'kg' })], ['Row 2, Bar &#60;2 m&#62;: it is counted in m, not in kg.']],
  ['of a text', () => [pick('1,5')], ['Row 1, Bar &#60;2 m&#62;: the quantity must be a number above 0.']],
  [
    'of nothing and of less',
    () => [pick(0), pick(-1)],
    [1, 2].map(line => `Row ${line}, Bar &#60;2 m&#62;: the quantity must be a number above 0.`),
  ],
  ['of an unknown product', () => [pick(1), pick(1, { productId: 7 })], ['Row 2: this product no longer exists.']],
  [
    'into itself',
    () => [pick(1, { warehouseDestinationId: raw })],
    ['Row 1, Bar &#60;2 m&#62;: source and destination are the same warehouse.'],
  ],
  [
    'into the warehouse of another group',
    () => [pick(1, { warehouseDestinationId: foreign })],
    ['Row 1, Bar &#60;2 m&#62;: the source or the destination is missing or no longer exists.'],
  ],
  [
    'beside an incomplete new product',
    () => [pick(1), deposit({ name: 'Nut' }, 1)],
    ['Row 2, Nut: code, name and unit of measurement are required.'],
  ],
])('books a movement %s whole or not at all', async (_, lines, expected) => {
  // Earlier tests have left records behind, so only the counts before and after can be compared.
  // Products are counted too, because a refused deposit mustn't leave its new product behind.
  const before = [[...products].length, [...movements].length]
  const { status, body } = await post(lines())
  if (Array.isArray(expected)) {
    expect([status, body.violationReport]).toEqual([400, { products: expected }])
    expect([[...products].length, [...movements].length]).toEqual(before)
  }
  // The comparison is exact: 10 - 4.1 - 4.2 has to give 1.7 without a floating-point remainder.
  // After a refusal, the 10 m of the first deposit are untouched.
  expect(await stockOf(id)).toEqual(Array.isArray(expected) ? { 'Raw materials': 10 } : expected)
})

it('reports in the language asked for', async () => {
  // The number in the message is the quantity in stock, 10, and not the 10.5 asked for.
  expect((await post([pick(10.5)], 'it')).body.violationReport).toEqual({ products: ['Riga 1, Bar &#60;2 m&#62;: disponibili solo 10 m.'] })
})

it('gives the lines of a request one code of their own, unless they bring one', async () => {
  const codes = async (...lines: object[]) => ((await post(lines)).body.movements as Sent<Movement>[]).map(({ code }) => code)
  const [first, second] = await codes(pick(1), pick(1))
  const [next] = await codes(pick(1))
  // The pattern fixes only the form of the code. That it differs between requests is checked next,
  // where `next === first` must be false.
  expect(first).toMatch(/^DDT \d{4}-\d{4}$/)
  expect([second, next === first]).toEqual([first, false])
  expect(await codes(pick(1, { code: 'B 7' }))).toEqual(['B 7'])
})

it('turns products into others, and books neither when one is missing', async () => {
  // Uses up `qty` metres of the bar and brings in three pieces of a product that isn't stored yet.
  const manufacture = (qty: number) =>
    api('POST', 'movements/manufacture', {
      picking: [{ warehouseId: raw, product: { id }, qty, uom: 'm' }],
      deposit: [{ warehouseId: spare, product: { name: 'Shaft', code: 'SHAFT', uom: 'pcs' }, qty: 3 }],
    })
  // Shortages of a manufacture are reported under a key of their own, not under `products` as for
  // plain movements.
  expect((await manufacture(11)).body.violationReport).toEqual({ manufacture_source: ['Row 1, Bar &#60;2 m&#62;: only 10 m available.'] })
  // This search must come before the successful manufacture, which creates the shaft.
  expect((await api('POST', 'products/search?code=SHAFT')).body.results).toEqual([])

  const { body } = await manufacture(1)
  // The nulls matter: a movement with neither a contact nor a warehouse at its other end is what
  // looks like a manufacture.
  expect(body.movements).toMatchObject([
    { type: 'OUT', qty: 1, code: null, warehouseSource: { name: 'Raw materials' }, warehouseDestination: null, customer: null },
    {
      type: 'IN',
      qty: 3,
      code: null,
      warehouseSource: null,
      supplier: null,
      warehouseDestination: { name: 'Spare parts' },
      product: { code: 'SHAFT' },
    },
  ])
  expect(await stockOf(id)).toEqual({ 'Raw materials': 9 })
})

it('changes what a product is, never how many there are', async () => {
  // The 99 is sent to be ignored: the answer still has the 10 m that were deposited.
  const { body } = await api('PUT', `products/${id}`, { ...steel, name: 'Rod', productQuantity: [{ warehouseId: raw, qty: 99 }] })
  expect(body).toMatchObject({ name: 'Rod', productQuantity: [{ qty: 10, uom: 'm', warehouse: { itemId: raw } }] })
})

it('issues one transport document for all movements with a code', async () => {
  const { body } = await post([pick(1), pick(2)])
  // One movement is enough to get the code, since both lines of the request share it.
  const [{ code }] = body.movements as [Sent<Movement>]
  const note = {
    number: 'N 1',
    movementCode: code,
    pickUpTimestamp: 9,
    reasonForTransport: 'Repair',
    placeOfDestination: 'Casteldoro',
    transportationProvider: 'RECIPIENT',
  }
  // A reason of blanks counts as missing. Were this note accepted, the valid one below would meet
  // a code that already has a document.
  expect((await api('POST', 'deliveryNotes', { ...note, reasonForTransport: ' ' })).body.violationReport).toHaveProperty(
    'reason_for_transport',
  )
  const issued = await api('POST', 'deliveryNotes', note)
  // The 6 isn't part of the note: it is the timestamp that `pick` gives its movements.
  expect(issued.body).toMatchObject({ ...note, movementTimestamp: 6 })
  expect((await api('POST', 'deliveryNotes', note)).status).toBe(409)
  // The number of a document can change, but its link to the movements can't: 'B 7' is ignored.
  expect((await api('PUT', `deliveryNotes/${String(issued.body.id)}`, { ...note, number: 'N 2', movementCode: 'B 7' })).body).toMatchObject(
    { number: 'N 2', movementCode: code },
  )

  // The product is new in this test and its deposit is of type IN, so exactly the two picks
  // remain. Both find the document through their common code.
  const { results } = (await api('GET', `movements?productId=${id}&type=OUT`)).body
  expect(results!.map(movement => movement.deliveryNoteId)).toEqual([issued.body.id, issued.body.id])
})

it('takes back a movement only while what it brought is still there', async () => {
  const [{ id: movementId }] = (await post([pick(4)])).body.movements as [Sent<Movement>]
  // Leaves 3 m among the spare parts, one less than the 4 m that the first movement brought.
  await post([pick(1, { warehouseSourceId: spare, warehouseDestinationId: raw })])
  expect((await api('DELETE', `movements/${movementId}`)).status).toBe(400)
  // Brings the spare parts back to 4 m. Only the quantity counts, not which movement it came from,
  // so the deletion now succeeds and 6 + 4 = 10 m are back in the first warehouse.
  await post([pick(1)])
  expect((await api('DELETE', `movements/${movementId}`)).status).toBe(200)
  expect(await stockOf(id)).toEqual({ 'Raw materials': 10 })
})

it('keeps types and warehouses that are in use', async () => {
  const { body: type } = await api('POST', 'warehouseTypes', { name: 'Cold store' })
  const { body: place } = await api('POST', 'warehouses', { name: 'Cellar', type })
  const remove = async (path: string, { id }: Record<string, unknown>) => (await api('DELETE', `${path}/${String(id)}`)).status
  expect(await remove('warehouseTypes', type)).toBe(400)
  // A single metre is enough to make the new warehouse one in use.
  await post([pick(1, { warehouseDestinationId: place.id })])
  expect(await remove('warehouses', place)).toBe(400)
  // A warehouse of the same type that never held anything can go, so the refusal above is due to
  // the stock.
  expect(await remove('warehouses', (await api('POST', 'warehouses', { name: 'Attic', type })).body)).toBe(200)
})

// Numbers compare by value, with a decimal comma or point: as texts, '10' would come before '9'.
// Other values compare as texts regardless of case, so 'M10' comes before 'M9'.
it.each([
  ['7,5', '=', '7.50', true],
  ['10', '>', '9', true],
  ['10', '<', '9', false],
  ['Steel', '=', 'steel', true],
  ['M10', '<', 'M9', true],
  ['a', '!=', 'a', false],
  ['8', '!=', '7,5', true],
])('%s %s %s is %s', (value, operator, wanted, holds) => expect(compares(value, operator, wanted)).toBe(holds))

it('finds the products of which all conditions hold', async () => {
  // Returns the total number of matches, which doesn't depend on how many fit on a page.
  const find = async (query: string, ...conditions: [string, string, string][]) => {
    const attributes = conditions.map(([name, operator, value]) => ({ name, operator, value }))
    return (await api('POST', `products/search?${query}`, { attributes })).body.paginationInfo!.numResults
  }
  const all = await find('')
  // Empty parameters don't filter, so a form can send its blank fields.
  expect(await find('code=&serialNumber=')).toBe(all)
  expect(await find('code=RM-C45', ['diameter', '>', '30'])).toBe(5)
  // The second condition brings the five matches down to none, which shows that conditions are
  // joined by "and".
  expect(await find('code=RM-C45', ['diameter', '>', '30'], ['Standard', '=', 'EN 10088'])).toBe(0)
  expect(await find(`warehouseId=${spare}`)).toBeLessThan(all)
})
