import type { Drawing } from './productPictures.ts'

/** A family of products that differ only in one measure, such as the diameter. It replaces the `#` in their name. */
export interface Family {
  code: string
  name: string
  uom: string
  /** The warehouse where they are kept. */
  place: 'Raw materials' | 'Finished goods' | 'Spare parts'
  /** The supplier; products without one are made in the plant. */
  supplier?: string
  /** The quantity of a delivery. */
  lot: number
  picture: Drawing
  measure: readonly [name: string, unit?: string]
  sizes: string
  /** An attribute that all of them have. */
  also?: [name: string, value: string]
  /** Days until the first of them expires; these products have lot numbers. */
  keeps?: number
}

const raw = { place: 'Raw materials' } as const
const spare = { place: 'Spare parts', uom: 'pcs', measure: ['Fits'] } as const

export const families: Family[] = [
  { ...raw, code: 'RM-C45', name: 'Steel bar C45, # mm', uom: 'm', supplier: 'Acciai Montorfano', lot: 60, picture: 'bar', measure: ['Diameter', 'mm'], sizes: '20 30 40 50 60 80 100', also: ['Standard', 'EN 10083'] },
  { ...raw, code: 'RM-316', name: 'Stainless bar 316L, # mm', uom: 'm', supplier: 'Acciai Montorfano', lot: 36, picture: 'bar', measure: ['Diameter', 'mm'], sizes: '12 16 20 25 32 40 50', also: ['Standard', 'EN 10088'] },
  { ...raw, code: 'RM-SHT', name: 'Steel sheet S235, # mm', uom: 'kg', supplier: 'Acciai Montorfano', lot: 750, picture: 'sheet', measure: ['Thickness', 'mm'], sizes: '1.5 2 3 4 5 6 8 10' },
  { ...raw, code: 'CA-HSG', name: 'Pump housing DN #, raw casting', uom: 'pcs', supplier: 'Pressofusi Gherardina', lot: 40, picture: 'pump', measure: ['Nominal width (DN)'], sizes: '25 32 40 50 65 80', also: ['Material', 'Cast iron'] },
  { ...raw, code: 'CA-IMP', name: 'Impeller # mm, raw casting', uom: 'pcs', supplier: 'Pressofusi Gherardina', lot: 60, picture: 'ring', measure: ['Diameter', 'mm'], sizes: '40 100 125 160 200 250', also: ['Material', 'Bronze'] },
  { ...raw, code: 'BR-62', name: 'Ball bearing # mm', uom: 'pcs', supplier: 'Cuscinetti Altopiano', lot: 80, picture: 'ring', measure: ['Bore', 'mm'], sizes: '17 20 25 30 35 40 45 50' },
  { ...raw, code: 'SL-LIP', name: 'Shaft seal # mm', uom: 'pcs', supplier: 'Anelli e Guarnizioni Sebina', lot: 100, picture: 'ring', measure: ['Shaft', 'mm'], sizes: '20 25 30 35 40 45 50', also: ['Material', 'FKM'] },
  { ...raw, code: 'SL-ORG', name: 'O-ring # mm', uom: 'pcs', supplier: 'Anelli e Guarnizioni Sebina', lot: 400, picture: 'ring', measure: ['Inner diameter', 'mm'], sizes: '12 18 24 32 40 54 70 90', also: ['Material', 'NBR 70'] },
  { ...raw, code: 'BO-HEX', name: 'Hexagon bolt #', uom: 'pcs', supplier: 'Bulloneria Chiarella', lot: 1000, picture: 'bolt', measure: ['Thread'], sizes: 'M6x20 M8x25 M8x40 M10x30 M10x50 M12x40 M12x60 M16x60', also: ['Class', '8.8'] },
  { ...raw, code: 'NU-HEX', name: 'Hexagon nut #', uom: 'pcs', supplier: 'Bulloneria Chiarella', lot: 1500, picture: 'bolt', measure: ['Thread'], sizes: 'M6 M8 M10 M12 M16', also: ['Class', '8'] },
  { ...raw, code: 'WA-FLT', name: 'Flat washer #', uom: 'pcs', supplier: 'Minuterie Valtorta', lot: 2000, picture: 'ring', measure: ['Thread'], sizes: 'M6 M8 M10 M12 M16' },
  { ...raw, code: 'EL-MOT', name: 'Electric motor # kW', uom: 'pcs', supplier: 'Elettroforniture Padusa', lot: 12, picture: 'motor', measure: ['Power', 'kW'], sizes: '0.55 0.75 1.1 1.5 2.2 3 4 5.5', also: ['Voltage', '400 V'] },
  { ...raw, code: 'PA-POW', name: 'Powder paint RAL #', uom: 'kg', supplier: 'Vernici Isola Rossa', lot: 50, picture: 'can', measure: ['Colour (RAL)'], sizes: '1023 3000 5010 6018 7035 9005', keeps: 150 },
  { ...raw, code: 'FL-COO', name: 'Cooling fluid # %', uom: 'l', supplier: 'Vernici Isola Rossa', lot: 200, picture: 'can', measure: ['Concentration', '%'], sizes: '5 8 12', keeps: 90 },
  { ...raw, code: 'FL-GRE', name: 'Bearing grease NLGI #', uom: 'kg', supplier: 'Cuscinetti Altopiano', lot: 15, picture: 'can', measure: ['Grade (NLGI)'], sizes: '1 2 3', keeps: 400 },
  { ...raw, code: 'PK-BOX', name: 'Carton # cm', uom: 'pcs', supplier: 'Cartotecnica Rio Secco', lot: 300, picture: 'box', measure: ['Size', 'cm'], sizes: '40x30 60x40 80x60 120x80' },

  { place: 'Finished goods', code: 'MV-VLV', name: 'Steam valve DN #', uom: 'pcs', lot: 24, picture: 'valve', measure: ['Nominal width (DN)'], sizes: '12 15 20 25 32 40', also: ['Pressure', 'PN 40'] },

  { ...spare, code: 'SP-KIT', name: 'Seal kit #', supplier: 'Anelli e Guarnizioni Sebina', lot: 30, picture: 'ring', sizes: 'P20 P40 P80 V12 V25 V40' },
  { ...spare, code: 'SP-BRG', name: 'Bearing set #', supplier: 'Cuscinetti Altopiano', lot: 20, picture: 'ring', sizes: 'P20 P40 P80' },
  { ...spare, code: 'SP-IMP', name: 'Impeller #, machined', lot: 16, picture: 'ring', sizes: 'P20 P40 P80' },
  { ...spare, code: 'SP-SHF', name: 'Pump shaft #', lot: 12, picture: 'bar', sizes: 'P20 P40 P80' },
  { ...spare, code: 'SP-CVR', name: 'Fan cover #', supplier: 'Minuterie Valtorta', lot: 25, picture: 'motor', sizes: 'P20 P40 P80' },
  { ...spare, code: 'SP-SEA', name: 'Valve seat #', lot: 40, picture: 'valve', sizes: 'V12 V15 V20 V25 V32 V40' },
]

/** Pumps, with the number made in the last year. Each has a serial number, and so is a product of its own. */
export const pumps = [
  { code: 'MV-P20', name: 'Brine pump P20', made: 28, flow: '20', power: '1.5' },
  { code: 'MV-P40', name: 'Cooling pump P40', made: 22, flow: '40', power: '3' },
  { code: 'MV-P80', name: 'Stock pump P80', made: 14, flow: '80', power: '5.5' },
]
