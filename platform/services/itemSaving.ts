import { type ItemType, itemTypes } from '../../app/core/constants.ts'
import type { Fields } from '../fields.ts'
import { filled } from '../forms.ts'
import { itemTree } from '../itemTree.ts'
import type { Association, GroupRecord, ItemRecord, Records } from '../records.ts'
import { type Message, refuseForm, requiredField } from '../refusal.ts'
import { isRoleCode } from '../roles.ts'

const { line, businessUnit, warehouse } = itemTypes
const isItemType = (text: string): text is ItemType => Object.values(itemTypes).includes(text as ItemType)

const misplaced: Message = {
  en: 'An item of this type can’t stand here: a line belongs to a business unit, and beneath a line there are only other items.',
  it: 'Un elemento di questo tipo non può stare qui: una linea appartiene a una business unit e può contenere solo altri elementi.',
}

export function itemSaving({ items, tags, users }: Records) {
  function placeOf(body: Fields, type: ItemType, group: GroupRecord, item?: ItemRecord) {
    const parent = body.has('parent') ? items.find(body.record('parent').text('id')) : items.find(item?.parentId)
    const tree = itemTree(items)
    const above = parent ? [parent, ...tree.above(parent)] : []
    const types = above.map(entry => entry.type)
    const structural = type === line || type === businessUnit
    const fits = !structural || (!group.supplierId && !types.includes(line) && (type === businessUnit || types.includes(businessUnit)))
    if (!fits || parent && parent.groupId !== group.id || item && above.includes(item)) refuseForm({ item_type: [misplaced] })
    return parent?.id ?? null
  }

  const tagsIn = (body: Fields, groupId: number) => body.records('tags').flatMap((sent) => {
    const description = sent.text('description').trim()
    const known = tags.where(tag => tag.groupId === groupId && tag.description.toLowerCase() === description.toLowerCase())[0]
    return known?.id ?? (description ? tags.add({ groupId, description }).id : [])
  })

  return {
    /** Without an item a new one is made. */
    save(body: Fields, group: GroupRecord, item?: ItemRecord) {
      const name = filled(body, 'name')
      const type = filled(body, 'type', 'item_type')
      if (!isItemType(type)) return refuseForm({ item_type: [requiredField] })
      const info = body.record('warehouseInfo')
      const changes = {
        name, type,
        parentId: placeOf(body, type, group, item),
        imageId: body.number('imageId'),
        serialNumber: body.text('serialNumber'), producer: body.text('producer'),
        inventoryNumber: body.text('inventoryNumber'), url: body.text('url'),
        warehouse: type === warehouse ? { typeId: info.record('type').number('id'), ds: info.text('ds') } : null,
      }
      const saved = item ?? items.add({ groupId: group.id })
      return Object.assign(saved, changes, { code: body.text('code') || saved.code, tagIds: tagsIn(body, group.id) })
    },

    /** Takes the roles set on the item itself; those that come from above stay where they are. */
    associate(item: ItemRecord, body: Fields) {
      item.associations = body.records('userAssociations').flatMap((sent): Association[] => {
        const user = users.find(sent.record('user').text('id'))
        return !user ? [] : sent.records('roles')
          .filter(entry => entry.flag('editable') !== false)
          .map(entry => entry.record('role').text('code'))
          .filter(isRoleCode)
          .filter(role => user.roles.includes(role))
          .map(role => ({ userId: user.id, role }))
      })
    },
  }
}
