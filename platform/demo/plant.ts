import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import { collection } from '../collection.ts'
import type { ItemRecord, TagRecord } from '../records.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'

interface Branch extends Partial<Pick<ItemRecord, 'type' | 'producer' | 'serialNumber' | 'url' | 'inUse' | 'warehouse'>> {
  name: string
  tags?: string[]
  parts?: Branch[]
}

const unit = (name: string, parts: Branch[]): Branch => ({ name, type: 'BUSINESS_UNIT', parts })
const line = (name: string, machines: Branch[]): Branch => ({ name, type: 'LINE', inUse: true, parts: machines })
const warehouse = (name: string, typeId: number): Branch => ({ name, type: 'WAREHOUSE', inUse: true, warehouse: { typeId, ds: '' } })
const machine = (name: string, producer: string, serialNumber: string, parts: string[] = []): Branch =>
  ({ name, producer, serialNumber, tags: ['Machine'], parts: parts.map(part => ({ name: part })) })

const lathe = ['Spindle', 'Turret', 'Coolant pump', 'Chip conveyor']
const robot = ['Controller', 'Gripper', 'Safety fence']

/** A store of small tools, which makes one branch of the tree very large. */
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

const ownItems: Branch[] = [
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
    warehouse('Raw materials', 80_001), warehouse('Finished goods', 80_003),
    toolStore,
  ]),
  {
    name: 'Casteldoro depot',
    parts: [warehouse('Spare parts', 80_004), warehouse('Returns', 80_005), { name: 'Forklift 3', tags: ['Vehicle'] }],
  },
]

const sold = (name: string, serialNumber: string, parts?: string[]) => machine(name, 'Meccanica Valdorsa', serialNumber, parts)

const customerItems: Record<string, Branch[]> = {
  'Caseificio Pian di Rovo': [{ name: 'Dairy', parts: [sold('Brine pump', 'MV-P20-118', ['Motor', 'Seal']), sold('Whey pump', 'MV-P20-121')] }],
  'Cartiera Lunamonte': [
    { name: 'Paper machine 1', parts: [sold('Stock pump', 'MV-P80-007', ['Motor', 'Seal']), sold('Steam valve', 'MV-V12-410')] },
    { name: 'Paper machine 2', parts: [sold('Stock pump', 'MV-P80-011', ['Motor', 'Seal'])] },
  ],
  'Vetreria Sassobruno': [sold('Cooling pump', 'MV-P40-033')],
}

const { PRD_OPERATOR, PRD_SUPERVISOR, MNT_MANAGER, MNT_MAINTENANCE_ASSISTANCE: MNT_ASSISTANT, MNT_OPERATOR, WRH_MANAGER } = userTypes

/** Operators work where their tag says, warehouse managers in the warehouses, everybody else in the whole plant. */
function placesOf(role: RoleCode, tags: string[]) {
  if (role === WRH_MANAGER) return ['Raw materials', 'Finished goods', 'Casteldoro depot']
  if (role !== PRD_OPERATOR) return role === PRD_SUPERVISOR ? ['Machining', 'Assembly', 'Painting'] : ['Montelago plant']
  const area = { Turning: 'Machining', Assembly: 'Assembly', Painting: 'Painting' }
  return Object.entries(area).filter(([tag]) => tags.includes(tag)).map(([, place]) => place)
}

export function createPlant({ groups, users, categories }: Organisation) {
  const tags = collection<TagRecord>(3001, () => ({ groupId: mainGroupId, description: '' }))
  const tagIdOf = (groupId: number, description: string) =>
    (tags.where(tag => tag.groupId === groupId && tag.description === description)[0] ?? tags.add({ groupId, description })).id

  const items = collection<ItemRecord>(10_001, id => ({
    groupId: mainGroupId, parentId: null, name: '', code: `IT-${id}`, type: 'GENERIC', imageId: null, tagIds: [], serialNumber: '',
    producer: '', inventoryNumber: `INV-${id}`, url: '', warehouse: null, inUse: false, associations: [],
  }))
  const plant = (groupId: number, parentId: number | null, branches: Branch[]) => {
    for (const { parts = [], tags: labels = [], ...data } of branches) {
      const { id } = items.add({ ...data, groupId, parentId, tagIds: labels.map(label => tagIdOf(groupId, label)) })
      plant(groupId, id, parts)
    }
  }
  plant(mainGroupId, null, ownItems)

  const ownByName = new Map(items.where(item => item.groupId === mainGroupId).map(item => [item.name, item]))
  for (const user of users.where(entry => entry.groupId === mainGroupId)) {
    const labels = user.categoryIds.map(id => categories.get(id).description)
    for (const role of user.roles.filter(code => code !== userTypes.ADMIN)) {
      for (const place of placesOf(role, labels)) ownByName.get(place)!.associations.push({ userId: user.id, role })
    }
  }

  for (const [name, branches] of Object.entries(customerItems)) {
    const { id } = groups.where(group => group.name === name)[0]!
    plant(id, null, branches)
    const holders = (groupId: number, codes: RoleCode[]) => users.where(user => user.groupId === groupId)
      .flatMap(user => user.roles.filter(role => codes.includes(role)).map(role => ({ userId: user.id, role })))
    const associations = [...holders(id, [MNT_OPERATOR]), ...holders(mainGroupId, [MNT_MANAGER, MNT_ASSISTANT])]
    items.where(item => item.groupId === id && item.parentId === null).forEach(item => item.associations.push(...associations))
  }
  return { items, tags }
}
