/*
 * Describes the plants of the sample groups as nested trees of plain data: units, lines, machines,
 * their parts and warehouses. Small helpers build the usual kinds of branch, and `sites` joins the
 * finished trees under the name of their group. Nothing here has an id. Other demo modules find
 * the items by group and name, so the names of lines, machines and warehouses serve as keys:
 * whoever renames one must also change it in skus.ts, statistics.ts, telemetry.ts and templates.ts
 * where it occurs.
 */
import type { ItemRecord } from '../records.ts'

/**
 * Only the name is required. A branch without `type` is an ordinary item, such as a machine, a
 * part or a room.
 */
export interface Branch extends Partial<Pick<ItemRecord, 'type' | 'producer' | 'serialNumber' | 'url'>> {
  name: string
  /** The type of a warehouse. */
  kind?: string
  tags?: string[]
  /**
   * A branch contains further branches to any depth; a missing list and an empty one both mean
   * that nothing lies below.
   */
  parts?: Branch[]
}

const unit = (name: string, parts: Branch[]): Branch => ({ name, type: 'BUSINESS_UNIT', parts })
const line = (name: string, machines: Branch[]): Branch => ({ name, type: 'LINE', parts: machines })
/**
 * The kind has to be spelled like one of the names in `warehouseTypes` in settings.ts, for example
 * "Hall" or "Depot".
 */
const warehouse = (name: string, kind: string): Branch => ({ name, kind, type: 'WAREHOUSE' })
/**
 * A machine is recognised by its tag, since it has no `type`. The names of its parts become
 * branches with nothing but a name, so `['Motor', 'Seal']` gives two leaves without producer or
 * serial number.
 */
const machine = (name: string, producer: string, serialNumber: string, parts: string[] = []): Branch =>
  ({ name, producer, serialNumber, tags: ['Machine'], parts: parts.map(part => ({ name: part })) })

/**
 * Names of parts recur within a group: each of the three lathes has its own "Spindle", and so does
 * the machining centre. A search by group and name that takes the first match can't tell them
 * apart.
 */
const lathe = ['Spindle', 'Turret', 'Coolant pump', 'Chip conveyor']
const robot = ['Controller', 'Gripper', 'Safety fence']

/** A very large branch, to test the tree of items with. */
const toolStore: Branch = {
  name: 'Tool store',
  parts: Array.from({ length: 50 }, (_, cabinet) => ({
    name: `Cabinet ${cabinet + 1}`,
    parts: Array.from({ length: 99 }, (_, tool) => ({
      name: `${['End mill', 'Drill', 'Insert', 'Reamer', 'Tap', 'Gauge'][tool % 6]} ${cabinet + 1}.${String(tool + 1).padStart(2, '0')}`,
      tags: ['Tool'],
    })),
  })),
}

/**
 * The main tree, with four levels from the plant down to a machine and one more for its parts.
 * `toolStore` alone adds 1 + 50 + 50 * 99 = 5001 branches. Its tools are numbered by cabinet and
 * place, and six kinds take turns: "End mill 1.01" is followed by "Drill 1.02", and "End mill"
 * returns at 1.07.
 */
const valdorsa: Branch[] = [
  unit('Montelago plant', [
    unit('Machining', [
      line('Turning line 1', [
        machine('Lathe TR-40', 'Tornimec Arsiero', 'TM40-1182', lathe), machine('Lathe TR-42', 'Tornimec Arsiero', 'TM42-0093', lathe),
        machine('Loading robot', 'Robolario', 'RL7-5521', robot),
      ]),
      line('Turning line 2', [machine('Lathe TR-60', 'Tornimec Arsiero', 'TM60-0417', lathe), machine('Washing tunnel', 'Idrovento', 'IV-2210')]),
      line('Milling line', [
        machine('Machining centre MC-5', 'Fresagreen', 'FG5-00871', ['Spindle', 'Tool magazine', 'Pallet changer']),
        machine('Deburring cell', 'Robolario', 'RL3-1120', robot),
      ]),
    ]),
    unit('Assembly', [
      line('Pump assembly', [machine('Press PR-12', 'Pressal Nord', 'PN12-334'), machine('Test bench A', 'Collaudia', 'CB-0071')]),
      line('Valve assembly', [machine('Screwing station', 'Avvitec Lario', 'AL-9034'), machine('Test bench B', 'Collaudia', 'CB-0072')]),
    ]),
    unit('Painting', [
      line('Powder coating', [
        machine('Oven', 'Termoselva', 'TS-4410', ['Burner', 'Exhaust fan']), machine('Spray booth', 'Vernilux Adda', 'VL-208'),
      ]),
    ]),
    {
      name: 'Services',
      parts: [
        machine('Compressor 1', 'Ariapura Sesia', 'AS75-118', ['Dryer', 'Filter']),
        machine('Compressor 2', 'Ariapura Sesia', 'AS75-119', ['Dryer', 'Filter']),
        machine('Chiller', 'Frigoval', 'FV-0330'), machine('Transformer room', 'Elettra Brembana', 'EB-630'),
      ],
    },
    warehouse('Raw materials', 'Hall'), warehouse('Finished goods', 'High-bay store'),
    toolStore, warehouse('Workshop', 'Hall'),
  ]),
  {
    name: 'Casteldoro depot',
    parts: [warehouse('Spare parts', 'Depot'), warehouse('Returns', 'Depot'), { name: 'Forklift 3', tags: ['Vehicle'] }],
  },
]

/**
 * A machine that the main group made and that now stands at a customer. Without `parts` the
 * argument is undefined, so the default of `machine` applies and the list is empty, as for "Whey
 * pump".
 */
const sold = (name: string, serialNumber: string, parts?: string[]) => machine(name, 'Meccanica Valdorsa', serialNumber, parts)

/** The trees of items, by the name of the group. */
export const sites: Record<string, Branch[]> = {
  'Meccanica Valdorsa': valdorsa,
  'Caseificio Pian di Rovo': [{ name: 'Dairy', parts: [sold('Brine pump', 'MV-P20-118', ['Motor', 'Seal']), sold('Whey pump', 'MV-P20-121')] }],
  'Cartiera Lunamonte': [
    { name: 'Paper machine 1', parts: [sold('Stock pump', 'MV-P80-007', ['Motor', 'Seal']), sold('Steam valve', 'MV-V12-410')] },
    { name: 'Paper machine 2', parts: [sold('Stock pump', 'MV-P80-011', ['Motor', 'Seal'])] },
  ],
  'Vetreria Sassobruno': [sold('Cooling pump', 'MV-P40-033'), sold('Quench pump', 'MV-P20-140', ['Motor', 'Seal'])],
  'Tessitura Albaspina': [sold('Dye pump', 'MV-P20-096', ['Motor', 'Seal'])],
  'Dalvorne': [
    unit('Harbour works', [
      unit('Filling', [
        line('Bottling line 1', [
          machine('Filler F-24', 'Brimwell', 'BW24-310', ['Carousel', 'Valve block']), machine('Labeller', 'Tagsmith Orley', 'TO-0712'),
          machine('Palletiser', 'Robolario', 'RL9-0044', robot),
        ]),
        line('Bottling line 2', [machine('Filler F-12', 'Brimwell', 'BW12-288', ['Carousel', 'Valve block']), machine('Shrink wrapper', 'Foilham', 'FH-530')]),
      ]),
      unit('Mixing', [line('Mixing line', [machine('Mixer M-3', 'Stirling Vane', 'SV3-019', ['Agitator', 'Load cell'])])]),
      { name: 'Utilities', parts: [machine('Steam boiler', 'Kettlewick', 'KW-881', ['Burner', 'Feed pump']), machine('Cooling tower', 'Frigoval', 'FV-0412')] },
    ]),
  ],
  'Penlowe': [{ name: 'Dairy', parts: [machine('Filler F-6', 'Dalvorne', 'DV6-021', ['Carousel']), machine('Capper', 'Dalvorne', 'DV-C2-007')] }],
  'Harrowmere': [machine('Filler F-6', 'Dalvorne', 'DV6-034', ['Carousel'])],
  'Fonderie Arcoverde': [
    unit('Foundry', [
      line('Moulding line', [machine('Moulding machine', 'Sabbiaferma', 'SF-2207', ['Sand hopper', 'Press']), machine('Shake-out grid', 'Sabbiaferma', 'SF-0311')]),
      line('Casting line', [machine('Induction furnace', 'Termoselva', 'TS-9002', ['Coil', 'Lining']), machine('Ladle crane', 'Sollevar', 'SL-16T')]),
    ]),
  ],
  'Imballaggi Torrechiara': [
    unit('Packaging plant', [
      line('Carton line', [machine('Die cutter', 'Fustelmec', 'FM-1040', ['Feeder', 'Platen']), machine('Folder gluer', 'Fustelmec', 'FM-2210')]),
      warehouse('Raw materials', 'Hall'), warehouse('Finished goods', 'High-bay store'),
    ]),
  ],
  'Stampi Rivalunga': [machine('Milling machine', 'Fresagreen', 'FG2-00114', ['Spindle'])],
}
