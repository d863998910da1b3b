/*
 * Saves, clones and assigns users to the items of a group's tree. Saving and cloning share fits,
 * the rule on where lines and business units may stand, and lineTo, which supplies the ancestors
 * it judges by. The methods check first and write afterwards, so a refused request leaves the tree
 * as it was.
 */
import { type ItemType, itemTypes } from '../../app/core/constants.ts'
import type { Fields } from '../core/fields.ts'
import { filled } from '../core/forms.ts'
import { itemTree } from '../items/itemTree.ts'
import type { Association, GroupRecord, ItemRecord, Records } from '../records.ts'
import { type Message, refuseForm, requiredField } from '../core/refusal.ts'
import { requireRight } from '../core/rights.ts'
import { isRoleCode } from '../organisation/roles.ts'
import { tagIdsIn } from '../organisation/tags.ts'

const { line, businessUnit, warehouse } = itemTypes
const isItemType = (text: string): text is ItemType => Object.values(itemTypes).includes(text as ItemType)

const misplaced: Message = {
  en: 'An item of this type can’t stand here: a line belongs to a business unit, and a line can only contain generic items.',
  it: 'Un item di questo tipo non può stare qui: una linea appartiene a una business unit e può contenere solo item generici.',
}

export function itemSaving({ items, tags, users }: Records) {
  /** Whether an item of this type is allowed beneath ancestors of the other types. */
  function fits(type: ItemType, above: ItemType[], group: GroupRecord) {
    if (type !== line && type !== businessUnit) return true
    // Both types need a group without a supplier and no line above them. A line also needs a
    // business unit somewhere above, not necessarily as its parent: beneath a generic item in a
    // business unit it fits, at the top level it doesn't.
    return !group.supplierId && !above.includes(line) && (type === businessUnit || above.includes(businessUnit))
  }

  // The chain upwards, starting with the parent itself; empty at the top level.
  const lineTo = (parent?: ItemRecord) => (parent ? [parent, ...itemTree(items).above(parent)] : [])

  function placeOf(body: Fields, type: ItemType, group: GroupRecord, item?: ItemRecord) {
    // A form that doesn't mention a parent leaves the item where it is. One whose parent id
    // matches nothing moves it to the top level.
    const parent = body.has('parent') ? items.find(body.record('parent').text('id')) : items.find(item?.parentId)
    const above = lineTo(parent)
    // An item among its own ancestors would close a loop. If 8 is a child of 5, moving 5 beneath 8
    // gives the chain 8, 5 and is refused, as is making 5 its own parent.
    const isOutside = (parent && parent.groupId !== group.id) || (item && above.includes(item))
    if (
      isOutside
      || !fits(
        type,
        above.map(entry => entry.type),
        group,
      )
    )
      refuseForm({ item_type: [misplaced] })
    return parent?.id ?? null
  }

  return {
    /** Updates an item, or creates a new one when none is given. */
    save(body: Fields, group: GroupRecord, item?: ItemRecord) {
      const name = filled(body, 'name')
      const type = filled(body, 'type', 'item_type')
      if (!isItemType(type)) return refuseForm({ item_type: [requiredField] })
      const info = body.record('warehouseInfo')
      const changes = {
        name,
        type,
        parentId: placeOf(body, type, group, item),
        imageId: body.number('imageId'),
        serialNumber: body.text('serialNumber'),
        producer: body.text('producer'),
        inventoryNumber: body.text('inventoryNumber'),
        url: body.text('url'),
        warehouse: type === warehouse ? { typeId: info.record('type').number('id'), ds: info.text('ds') } : null,
      }
      // Added only now that the name, type and place have passed, so a refused form leaves no
      // empty item.
      const saved = item ?? items.add({ groupId: group.id })
      // A blank code keeps the stored one, so a code can be changed here but not cleared.
      return Object.assign(saved, changes, {
        code: body.text('code') || saved.code,
        tagIds: tagIdsIn(tags, group.id, body.records('tags')),
      })
    },

    /** Copies an item with all its descendants, without the users' roles on them. */
    clone(item: ItemRecord, destination: ItemRecord | undefined, group: GroupRecord) {
      const tree = itemTree(items)
      // Tests the whole branch before the first copy is made, since a misfit further down would
      // otherwise leave half a tree. The order of the types doesn't matter, as fits only asks
      // whether one occurs.
      const fitsWhole = (branch: ItemRecord, above: ItemType[]): boolean =>
        fits(branch.type, above, group) && tree.childrenOf(branch).every(child => fitsWhole(child, [...above, branch.type]))
      if (
        !fitsWhole(
          item,
          lineTo(destination).map(entry => entry.type),
        )
      )
        refuseForm({ destination: [misplaced] })

      const copy = (original: ItemRecord, parentId: number | null): ItemRecord => {
        const { name, type, imageId, producer, url, warehouse: info } = original
        // Tags belong to a group, so a copy in another group starts without any.
        const tagIds = original.groupId === group.id ? original.tagIds : []
        // Serial number, inventory number and code are not carried over. The copy has to exist
        // before its children, which need its new id as their parent.
        const made = items.add({ name, type, imageId, producer, url, warehouse: info, tagIds, groupId: group.id, parentId })
        tree.childrenOf(original).forEach(child => copy(child, made.id))
        return made
      }
      return copy(item, destination?.id ?? null)
    },

    /** Saves the users' roles on an item. Inherited ones, which aren't editable here, are ignored. */
    associate(item: ItemRecord, group: GroupRecord, body: Fields) {
      // Replaces the whole list, but only once all entries are read, so a refused user leaves the
      // former roles in place.
      item.associations = body.records('userAssociations').flatMap((sent): Association[] => {
        const user = users.get(sent.record('user').text('id'))
        // Users may come from the item's group or from its supplier.
        requireRight([group.id, group.supplierId].includes(user.groupId))
        // Only an explicit false marks a role as not editable. Roles the user doesn't hold are
        // dropped silently: sending A and C for a user with A and B stores A.
        return sent
          .records('roles')
          .filter(entry => entry.flag('editable') !== false)
          .map(entry => entry.record('role').text('code'))
          .filter(isRoleCode)
          .filter(role => user.roles.includes(role))
          .map(role => ({ userId: user.id, role }))
      })
    },
  }
}
