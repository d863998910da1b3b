// @vitest-environment node
import { beforeAll, describe, expect, it } from 'vitest'
import { readSpreadsheet, type SheetFormat, spreadsheet } from '../printouts/spreadsheet.ts'
import { testPlatform } from '../testing.ts'

/**
 * Checks SKUs in three steps: saving them one by one, turning tables into spreadsheets and back,
 * and importing and exporting whole files. The requests go to one shared platform, and the tests
 * compare the answers with what its `skus` and `skuFamilies` then hold. SKUs saved by one test
 * stay for the next, so counts are taken relative to the state before.
 */
const { platform, ask, signIn } = await testPlatform()
const token = await signIn('laura.benassi@valdorsa.example')
const { skus, skuFamilies, items } = platform.records
const service = 'vorkanta-sku/v1'
const coded = (code: string) => skus.first(sku => sku.code === code)

describe('a SKU', () => {
  // Fills in a valid factor and no images, so that a case names just the fields it is about.
  const save = (sku: object) => ask('POST', `${service}/sku`, token, { conversionFactor: 1, images: [], ...sku })

  it('starts active, with a family that is created unless there is one of that name', async () => {
    const { body } = await save({ code: 'NEW-1', family: { id: null, description: 'valves' }, active: false })
    expect(body).toMatchObject({ active: true, family: { description: 'Valves' }, lineAssociations: [], bom: null })
    expect((await save({ code: 'NEW-2', family: { id: null, description: 'Gears' } })).body.family).toMatchObject({ description: 'Gears' })
    // Two families for the two names, whatever their case, show that none was created twice.
    expect(skuFamilies.where(({ description }) => /^(valves|gears)$/i.test(description))).toHaveLength(2)
  })

  // The second code differs from the existing "P20-STD" in case alone and still counts as taken.
  // The last speed has seven decimals. The report names fields with underscores, unlike the
  // request.
  it.each<[object, string]>([
    [{ code: ' ' }, 'code'],
    [{ code: 'p20-std' }, 'code'],
    [{ code: 'NEW-3', conversionFactor: 0 }, 'conversion_factor'],
    [{ code: 'NEW-3', targetSpeed: 0.1234567 }, 'target_speed'],
  ])('is refused with %j', async (sku, field) => {
    const { status, body } = await save(sku)
    expect([status, Object.keys(body.violationReport as object)]).toEqual([400, [field]])
    expect(coded('NEW-3')).toBeUndefined()
  })

  it('keeps its lines and its bill when it is saved, and changes them by themselves', async () => {
    const { id } = coded('P20-STD')!
    const address = `${service}/sku/${id}`
    const { body: sku } = await ask('GET', address, token)
    const line = items.first(item => item.name === 'Milling line')!
    // The empty list and the null must be ignored here: the next answer still has the bill that
    // was read at the start.
    await ask('PUT', address, token, { ...sku, description: 'Pump', lineAssociations: [], bom: null })
    // This sends the old description again, yet the answer keeps "Pump", because this address
    // changes nothing but the lines.
    const { body } = await ask('PUT', `${address}/lines`, token, {
      ...sku,
      lineAssociations: [{ line: { id: line.id }, conversionFactor: 2 }],
    })
    expect(body).toMatchObject({
      description: 'Pump',
      bom: sku.bom,
      lineAssociations: [{ line: { name: 'Milling line' }, conversionFactor: 2, targetSpeed: null }],
    })
    // A quantity of 0 is accepted. The first request fails because it lists the same product
    // twice.
    const part = { product: { id: 1, code: 'X', name: 'X', uom: 'm' }, quantity: 0 }
    expect((await ask('PUT', `${address}/bom`, token, { items: [part, part] })).status).toBe(400)
    expect((await ask('PUT', `${address}/bom`, token, { items: [part] })).body.bom).toEqual({ items: [part] })
  })

  it('is changed by administrators only, its limits by those who plan as well', async () => {
    const { id } = coded('SH-01')!
    const limits = `vorkanta-production-templating/v1/templateProperties/skuAssociations/${id}/propertyLimits`
    const { body } = await ask('GET', limits, token)
    const properties = (body.properties as object[]).map(limit => ({ ...limit, limitInferior: 1, limitSuperior: 2 }))
    const statuses = async (username: string) => {
      const person = await signIn(username)
      // The awaits run one after the other, so the first status is that of the deactivation and
      // the second that of the limits. A user of another company gets 404 for both, as if the SKU
      // didn't exist.
      const answers = [await ask('PUT', `${service}/sku/${id}/deactivation`, person, {}), await ask('PUT', limits, person, { properties })]
      return answers.map(({ status }) => status)
    }
    expect(await statuses('marco.pellizzari@valdorsa.example')).toEqual([403, 403])
    expect(await statuses('chiara.montesi@valdorsa.example')).toEqual([403, 200])
    expect(await statuses('helen.marwick@dalvorne.example')).toEqual([404, 404])
    // A lower limit of 3 above the upper limit of 2 is enough to refuse the whole list, though the
    // other properties are in order.
    properties[0] = { ...properties[0]!, limitInferior: 3 }
    expect((await ask('PUT', limits, token, { properties })).status).toBe(400)
  })
})

it.each<SheetFormat>(['XLSX', 'XLS', 'CSV'])('a text stays what it is through %s', format => {
  // These are texts that a spreadsheet easily changes: leading zeros, something like a formula, a
  // long number, quotes with a separator, a line break and an empty last cell.
  const rows = [
    ['Code', 'Größe, m³'],
    ['00123', '=1+1'],
    ['8012345678901', `a "b"; c`],
    ['-5', 'Perché\nno'],
    ['x', ''],
  ]
  expect(readSpreadsheet(spreadsheet('sku', format, rows).data, 9)).toEqual(rows)
})

// The sum 0.1 + 0.2 is 0.30000000000000004 in floating point but must be read as "0.3", and the 13
// digits must not turn into an exponent. The byte b3 is "³" in Latin-1 and not valid UTF-8 by
// itself. What can't be read as a table gives undefined instead of an error.
it.each<[string, Buffer, string[][] | undefined]>([
  ['numbers as they are held', spreadsheet('sku', 'XLSX', [['a'], [8012345678901], [0.1 + 0.2]]).data, [['a'], ['8012345678901'], ['0.3']]],
  [
    'the CSV of an older program',
    Buffer.from('Code;Size\r\nP1;1,5 m\xb3', 'latin1'),
    [
      ['Code', 'Size'],
      ['P1', '1,5 m³'],
    ],
  ],
  ['no picture', Buffer.from([0x89, 0x50, 0x4e, 0x47, 0, 0, 0, 13]), undefined],
  ['no archive of something else', Buffer.from('PK\x03\x04 and no more'), undefined],
  ['nothing', Buffer.alloc(0), undefined],
])('reads %s', (_, data, rows) => expect(readSpreadsheet(data, 9)).toEqual(rows))

describe('a file', () => {
  // Rows are written as a spreadsheet first, while a buffer is sent as it is, which allows broken
  // files. No content type is set, because `fetch` has to add the boundary of the form to it.
  async function send(kind: string, rows: (string | number | null)[][] | Buffer, integration: boolean, format: SheetFormat = 'XLSX') {
    const form = new FormData()
    form.append('file', new Blob([new Uint8Array(Buffer.isBuffer(rows) ? rows : spreadsheet('sku', format, rows).data)]), 'sku')
    const response = await fetch(`${platform.address}/${service}/files/${kind}?integration=${integration}`, {
      method: 'POST',
      body: form,
      headers: { Authorization: token },
    })
    return {
      status: response.status,
      body: (await response.json()) as { code?: number; errorsDetail?: Record<string, string[]>; limitReached?: boolean },
    }
  }
  async function load(path: string, format: SheetFormat) {
    // Here the token travels in the query instead of a header, so it has to be encoded.
    const response = await fetch(`${platform.address}/${service}/files/${path}?format=${format}&Authorization=${encodeURIComponent(token)}`)
    return Buffer.from(await response.arrayBuffer())
  }
  let head: string[]
  let lineHead: string[]
  beforeAll(async () => {
    // The headings come from the sample files, so the tests needn't know the names of the columns.
    const [sample, lineSample] = await Promise.all([load('sku/sample', 'XLS'), load('skuLineAssociations/sample', 'CSV')])
    ;[head, lineHead] = [readSpreadsheet(sample, 9)![0]!, readSpreadsheet(lineSample, 9)![0]!]
  })

  it('with faults is refused row by row, and nothing of it is taken', async () => {
    // A text, since a copied array would hold the same records and hide a change made inside one
    // of them.
    const before = JSON.stringify([...skus])
    const good = ['OK-1', 'Fine', '', 1, 1, '', '']
    const answer = await send(
      'sku',
      [head, good, ['', 'No code', '', '', 0, '', ''], ['ok-1', '', '', 'fast', 1, '', 'MAYBE'], good],
      false,
    )
    expect(answer).toMatchObject({ status: 400, body: { code: 2, limitReached: false } })
    // The heading is row 1, so the good row is row 2 and isn't reported. Row 3 lacks a code and
    // has a factor of 0. Row 4 repeats "OK-1" in lower case, and has a speed and a state that
    // can't be read. Row 5 is the good row once more and fails as a duplicate.
    expect(Object.entries(answer.body.errorsDetail!).map(([row, messages]) => [row, messages.length])).toEqual([
      ['Row 3', 2],
      ['Row 4', 3],
      ['Row 5', 1],
    ])

    const [lineName] = items.where(item => item.type === 'LINE')
    const lines = await send(
      'skuLineAssociations',
      [lineHead, ['P80-STD', lineName!.code, '', '', ''], ['Nothing', 'IT-0', '', '', '']],
      false,
    )
    expect(Object.keys(lines.body.errorsDetail!)).toEqual(['Row 3'])
    // Both files also had a valid row, and neither of these was stored.
    expect(JSON.stringify([...skus])).toBe(before)
  })

  // The rows are functions because the cases are listed before `beforeAll` has set `head`.
  it.each<[string, () => (string | number)[][] | Buffer, object]>([
    ['without rows', () => [head], { code: 82 }],
    ['without a column', () => [head.slice(1), ['A']], { code: 2, errorsDetail: { 'Row 1': [expect.any(String)] } }],
    ['that is none', () => Buffer.from('\x00\x01\x02'), { code: 80 }],
    ['with too many rows', () => [head, ...Array.from({ length: 5001 }, (_, index) => [`C${index}`])], { code: 81 }],
    ['with more faults than anybody reads', () => [head, ...Array.from({ length: 60 }, () => ['', 'x'])], { code: 2, limitReached: true }],
  ])('%s is refused', async (_, rows, body) => {
    const before = [...skus].length
    expect(await send('sku', rows(), false)).toMatchObject({ status: 400, body })
    expect([...skus]).toHaveLength(before)
  })

  it('adds to what is there, or takes its place', async () => {
    const before = [...skus].length
    // A copy, because the import may change the record itself.
    const former = { ...coded('P80-STD')! }
    expect(
      (
        await send(
          'sku',
          [head, ['p80-std', 'Large pump', '', '', '', '0,15', ''], ['ADDED', '', 'Gears', '', '', '', 'disabled']],
          true,
          'CSV',
        )
      ).status,
    ).toBe(200)
    // The import found the SKU in spite of the case and took over the spelling of the file, as
    // `coded` compares exactly. Empty cells left the former values, and "0,15" was read with a
    // decimal comma.
    expect(coded('p80-std')).toMatchObject({
      id: former.id,
      description: 'Large pump',
      theoreticalSpeed: former.theoreticalSpeed,
      targetSpeed: 0.15,
      lines: former.lines,
    })
    expect(coded('ADDED')).toMatchObject({ active: false, conversionFactor: 1 })
    expect([...skus]).toHaveLength(before + 1)

    // Importing an exported file restores everything, in each format.
    const written = () =>
      [...skus].map(({ code, description, familyId, active, lines, theoreticalSpeed }) => ({
        code,
        description,
        familyId,
        active,
        lines,
        theoreticalSpeed,
      }))
    const state = written()
    // Both files must be loaded before the first import: replacing the SKUs empties their lines,
    // and the second file brings them back.
    const [all, lines] = [await load('sku', 'XLS'), await load('skuLineAssociations', 'XLSX')]
    expect((await send('sku', all, false)).status).toBe(200)
    expect([...skus].flatMap(sku => sku.lines)).toEqual([])
    expect((await send('skuLineAssociations', lines, false)).status).toBe(200)
    expect(written()).toEqual(state)
  })
})
