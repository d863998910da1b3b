/*
 * Creates the SKUs of the main group and their families from the compact list `articles`. The list
 * refers to everything by name or code; `createSkus` replaces these with the ids of images, lines,
 * families and products, so those collections must be filled before it runs. Shared constants such
 * as `pump`, `turning` and `valve` hold what several articles have in common. They are only read:
 * each SKU gets new arrays for its images, lines and materials.
 */
import { type Collection, collection } from '../core/collection.ts'
import type { FileRecord, ItemRecord, MaterialRecord, ProductRecord, SkuFamilyRecord, SkuRecord, TemplatePropertyRecord } from '../records.ts'
import type { Drawing } from './productPictures.ts'
import { mainGroupId } from './groups.ts'

/** The product codes of the materials in the bills. */
const materials = {
  housing: 'CA-HSG-40',
  largeHousing: 'CA-HSG-80',
  impeller: 'CA-IMP-125',
  smallImpeller: 'CA-IMP-40',
  bar: 'RM-C45-40',
  stainless: 'RM-316-25',
  bearing: 'BR-62-25',
  seal: 'SL-LIP-25',
  ring: 'SL-ORG-54',
  bolt: 'BO-HEX-M8x25',
}
/**
 * The bills use these short keys, so a misspelled material fails when the types are checked and
 * not when the demo starts.
 */
type Material = keyof typeof materials
/**
 * The small parts that go into each of the pumps with a bill; they are spread into it after the
 * housing, the impeller and the bar or stainless steel.
 */
const pump = { bearing: 2, seal: 1, ring: 2, bolt: 8 } as const

interface Article extends Partial<Pick<SkuRecord, 'active' | 'theoreticalSpeed' | 'targetSpeed' | 'conversionFactor'>> {
  code: string
  description: string
  family: string
  /** The first is the main one. */
  pictures?: Drawing[]
  /** The lines that make it, each with the values that differ from those of the SKU. */
  lines?: Record<string, Partial<Pick<SkuRecord, 'theoreticalSpeed' | 'targetSpeed' | 'conversionFactor'>>>
  /**
   * Quantities by material, as whole pieces or as fractions such as 0.35 of a bar. Without a bill
   * the SKU has `materials: null`.
   */
  bill?: Partial<Record<Material, number>>
}

/**
 * An empty object means that the line makes the article with the values of the SKU itself; the
 * second line replaces just the theoretical speed.
 */
const turning = { 'Turning line 1': {}, 'Turning line 2': { theoreticalSpeed: 1.6 } }
/**
 * Spread first in each valve, so that the fields written after it win. `satisfies` checks the
 * names of the pictures and materials without widening the type.
 */
const valve = { family: 'Valves', pictures: ['valve'], lines: { 'Valve assembly': {} }, bill: { stainless: 0.12, ring: 2, bolt: 4 } } satisfies Partial<Article>

/**
 * The shafts are derived from their sizes. "25 x 180" at index 0 becomes SH-01 with speeds of 12 /
 * 10 = 1.2 and 10 / 10 = 1, and its last three characters give 180 / 1000 = 0.18 of a bar. A
 * length must therefore have exactly three digits.
 */
const articles: Article[] = [
  { code: 'P20-STD', description: 'Brine pump, 20 m³/h', family: 'Centrifugal pumps', theoreticalSpeed: 0.4, targetSpeed: 0.35, pictures: ['pump', 'motor', 'box'], lines: { 'Pump assembly': {} }, bill: { housing: 1, impeller: 1, bar: 0.35, ...pump } },
  { code: 'P40-INOX', description: 'Cooling pump in stainless steel, 40 m³/h', family: 'Centrifugal pumps', theoreticalSpeed: 0.25, targetSpeed: 0.2, pictures: ['pump', 'motor'], lines: { 'Pump assembly': { targetSpeed: 0.18 }, 'Powder coating': {} }, bill: { housing: 1, impeller: 1, stainless: 0.4, ...pump } },
  { code: 'P80-STD', description: 'Stock pump, 80 m³/h', family: 'Centrifugal pumps', theoreticalSpeed: 0.2, pictures: ['pump'], lines: { 'Pump assembly': {} }, bill: { largeHousing: 1, impeller: 1, bar: 0.5, ...pump } },
  { code: 'P12-MINI', description: 'Dosing pump, 1.2 m³/h', family: 'Centrifugal pumps', theoreticalSpeed: 0.8, targetSpeed: 0.7, pictures: ['pump'], active: false },
  { ...valve, code: 'V12-STEAM', description: 'Steam valve DN 12', theoreticalSpeed: 1.5, targetSpeed: 1.2 },
  { ...valve, code: 'V25-STEAM', description: 'Steam valve DN 25', theoreticalSpeed: 1.2, targetSpeed: 1 },
  { ...valve, code: 'V40-BALL', description: 'Ball valve DN 40', theoreticalSpeed: 1 },
  { ...valve, code: 'V50-BALL', description: 'Ball valve DN 50', active: false },
  { code: 'IMP-040', description: 'Impeller 40 mm, machined', family: 'Machined parts', theoreticalSpeed: 2, targetSpeed: 1.8, conversionFactor: 4, pictures: ['ring'], lines: { ...turning, 'Milling line': { conversionFactor: 2 }, 'Powder coating': {} }, bill: { smallImpeller: 1 } },
  { code: 'IMP-125', description: 'Impeller 125 mm, machined', family: 'Machined parts', theoreticalSpeed: 1.8, targetSpeed: 1.5, conversionFactor: 2, pictures: ['ring'], lines: turning, bill: { impeller: 1 } },
  ...['25 x 180', '25 x 240', '30 x 260', '40 x 320'].map((size, index): Article => (
    { code: `SH-0${index + 1}`, description: `Shaft ${size} mm, ground`, family: 'Machined parts', theoreticalSpeed: (12 - index) / 10, targetSpeed: (10 - index) / 10, pictures: ['bar'], lines: turning, bill: { bar: Number(size.slice(-3)) / 1000 } }
  )),
  { code: 'KIT-SEAL', description: 'Seal kit for pumps', family: 'Spare parts', pictures: ['box', 'ring'], bill: { seal: 1, ring: 3 } },
  { code: 'KIT-BOLT', description: 'Set of bolts for pumps', family: 'Spare parts', bill: { bolt: 8 } },
  { code: 'MOT-075', description: 'Motor 0.75 kW, tested', family: 'Spare parts', pictures: ['motor'], theoreticalSpeed: 0.5 },
  { code: 'PAINT-RAL5001', description: 'Coated cover, RAL 5001', family: 'Coated parts', theoreticalSpeed: 3, conversionFactor: 6, lines: { 'Powder coating': {} } },
]

interface Surroundings {
  items: Collection<ItemRecord>
  /** All images, including those of the products. */
  images: Collection<FileRecord>
  products: Collection<ProductRecord>
  templateProperties: Collection<TemplatePropertyRecord>
}

export function createSkus({ items, images, products, templateProperties }: Surroundings) {
  // The Set drops repeated families and keeps the order of first appearance. The families must
  // exist before the SKUs, which look up their ids.
  const skuFamilies = collection<SkuFamilyRecord>(66_001, () => ({ groupId: mainGroupId, description: '' }),
    [...new Set(articles.map(({ family }) => family))].map(description => ({ description })))

  const pictures = new Map([...images].map(({ name, id }) => [name, id]))
  // Restricted to the main group, because other groups have lines too. Were two lines to share a
  // name, the later one would win in the Map.
  const lineIds = new Map(items.where(item => item.groupId === mainGroupId && item.type === 'LINE').map(({ id, name }) => [name, id]))
  // The limits of a SKU are keyed by the id of this property, so the properties of templates must
  // have been created before.
  const diameter = templateProperties.first(({ name }) => name === 'Outer diameter')!

  // Copies the id, code, name and unit of each product into the bill; a later change of the
  // product's name doesn't reach it. A code without a product would stop the creation here.
  // P20-STD yields seven materials: three of its own and the four of `pump`.
  const bill = (parts: Article['bill']): MaterialRecord[] | null => parts ? Object.entries(parts).map(([name, quantity]) => {
    const { id, code, name: text, uom } = products.first(product => product.code === materials[name as Material])!
    return { product: { id, code, name: text, uom }, quantity }
  }) : null

  const skus = collection<SkuRecord>(65_001, () => ({
    groupId: mainGroupId, code: '', description: null, familyId: null, imageIds: [], mainImageId: null, active: true,
    theoreticalSpeed: null, targetSpeed: null, conversionFactor: 1, lines: [], materials: null, limits: {},
  }), articles.map(({ family, pictures: drawn = [], lines = {}, bill: parts, ...article }) => {
    // The `!` only quiets the type check: a drawing without an image of the same name would leave
    // undefined in the list.
    const imageIds = drawn.map(name => pictures.get(`${name}.svg`)!)
    // The lines need explicit values. An article without a target speed passes null on to them,
    // and one without a factor passes 1.
    const { theoreticalSpeed = null, targetSpeed = null, conversionFactor = 1 } = article
    // In `lines` the line's own values come last and win. P40-INOX has a target speed of 0.2,
    // which "Powder coating" takes over, while "Pump assembly" sets 0.18.
    return {
      ...article, imageIds, mainImageId: imageIds[0] ?? null, materials: bill(parts),
      familyId: skuFamilies.first(({ description }) => description === family)!.id,
      lines: Object.entries(lines).map(([name, own]) => ({ lineId: lineIds.get(name)!, theoreticalSpeed, targetSpeed, conversionFactor, ...own })),
      limits: article.code.startsWith('SH') ? { [diameter.id]: { limitInferior: 24.98, limitSuperior: 25.01 } } : {},
    }
  }))
  return { skus, skuFamilies }
}
