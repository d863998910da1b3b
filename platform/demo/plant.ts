import { type RoleCode, userTypes } from '../../app/core/constants.ts'
import { collection } from '../core/collection.ts'
import type { ItemRecord, TagRecord } from '../records.ts'
import { moduleOf } from '../organisation/roles.ts'
import { tagOf } from '../organisation/tags.ts'
import { mainGroupId } from './groups.ts'
import type { Organisation } from './organisation.ts'
import type { Settings } from './settings.ts'
import { type Branch, sites } from './sites.ts'

const { DCTX_CONSUMER, PRD_OPERATOR, PRD_SUPERVISOR, MNT_OPERATOR, MNT_MANAGER, MNT_MAINTENANCE_ASSISTANCE: MNT_ASSISTANT, WRH_MANAGER } = userTypes

const areas = { Turning: 'Machining', Assembly: 'Assembly', Painting: 'Painting' }

/** The items on which a person has a role: operators and readers of documents in the departments of their tags, warehouse managers in the warehouses, most others in the whole plant. */
function placesOf(role: RoleCode, tags: string[]) {
  if (role === WRH_MANAGER) return ['Raw materials', 'Finished goods', 'Workshop', 'Casteldoro depot']
  if (role === PRD_SUPERVISOR) return Object.values(areas)
  const own = Object.entries(areas).filter(([tag]) => tags.includes(tag)).map(([, place]) => place)
  return role === PRD_OPERATOR || (role === MNT_OPERATOR || role === DCTX_CONSUMER) && own.length ? own : ['Montelago plant']
}

export function createPlant({ groups, users, categories }: Organisation, { warehouseTypes }: Settings) {
  const tags = collection<TagRecord>(3001, () => ({ groupId: mainGroupId, description: '' }))

  const items = collection<ItemRecord>(10_001, id => ({
    groupId: mainGroupId, parentId: null, name: '', code: `IT-${id}`, type: 'GENERIC', imageId: null, tagIds: [], serialNumber: '',
    producer: '', inventoryNumber: `INV-${id}`, url: '', warehouse: null,
    telemetrized: false, associations: [],
  }))
  const build = (groupId: number, parentId: number | null, branches: Branch[]) => {
    for (const { parts = [], tags: labels = [], kind, ...data } of branches) {
      const type = kind && warehouseTypes.first(entry => entry.groupId === groupId && entry.name === kind)
      const { id } = items.add({
        ...data, groupId, parentId,
        tagIds: labels.map(label => tagOf(tags, groupId, label).id),
        warehouse: type ? { typeId: type.id, ds: '' } : null,
      })
      build(groupId, id, parts)
    }
  }
  for (const [name, branches] of Object.entries(sites)) build(groups.first(group => group.name === name)!.id, null, branches)

  const mainItems = new Map(items.where(item => item.groupId === mainGroupId).map(item => [item.name, item]))
  const roots = items.where(item => item.parentId === null)
  for (const user of users) {
    const labels = user.categoryIds.map(id => categories.get(id).description)
    for (const role of user.roles.filter(moduleOf)) {
      const own = user.groupId === mainGroupId
        ? placesOf(role, labels).map(place => mainItems.get(place)!)
        : roots.filter(item => item.groupId === user.groupId)
      const served = role === MNT_MANAGER || role === MNT_ASSISTANT
        ? roots.filter(item => groups.get(item.groupId).supplierId === user.groupId)
        : []
      for (const item of [...own, ...served]) item.associations.push({ userId: user.id, role })
    }
  }
  return { items, tags }
}
