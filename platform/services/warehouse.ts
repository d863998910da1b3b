import { itemTypes, userTypes } from '../../app/core/constants.ts'
import { readDecimal } from '../../app/core/readDecimal.ts'
import { pageOf } from '../core/collection.ts'
import type { Fields } from '../core/fields.ts'
import { filled, requireFilled } from '../core/forms.ts'
import type { ProductRecord, WarehouseTypeRecord } from '../records.ts'
import { refuse } from '../core/refusal.ts'
import { ofOwnGroup, resource } from '../core/resource.ts'
import { mayActAs, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { itemTree } from '../items/itemTree.ts'
import { usedItems } from '../items/usedItems.ts'
import { warehouseViews } from '../warehouse/warehouseViews.ts'
import { readProduct } from './movementSaving.ts'

const writers = [userTypes.WRH_MANAGER]
const inUse = { en: 'This is still in use.', it: 'È ancora in uso.' }

/** Compares two attribute values: as numbers, with a decimal point or comma, if both are numbers, otherwise as texts. */
export function compares(value: string, operator: string, wanted: string) {
  const numbers = [readDecimal(value), readDecimal(wanted)]
  const [one, other] = numbers.includes(null) ? [value.trim().toLowerCase(), wanted.trim().toLowerCase()] : (numbers as [number, number])
  if (operator === '>') return one > other
  if (operator === '<') return one < other
  return (one === other) === (operator === '=')
}

const fits = ({ productAttributeList }: ProductRecord, conditions: Fields[]) =>
  conditions.every(condition =>
    productAttributeList.some(
      ({ name, value }) =>
        name.toLowerCase() === condition.text('name').trim().toLowerCase()
        && compares(value, condition.text('operator'), condition.text('value')),
    ),
  )

/** Warehouses, their types, and the products in them. */
export const warehouse: Service = ({ at, records }) => {
  const api = at('vorkanta-warehouse')
  const { items, warehouseTypes, products } = records
  const views = warehouseViews(records)

  resource(api, 'warehouseTypes', warehouseTypes, {
    view: ({ id, name }: WarehouseTypeRecord) => ({ id, name }),
    read: ({ body }) => ({ name: filled(body, 'name') }),
    remove(type) {
      if (items.first(item => item.warehouse?.typeId === type.id)) refuse(400, 61, inUse)
      warehouseTypes.remove(type)
    },
    writers,
    shared: ofOwnGroup,
    search: type => [type.name],
    sort: type => type.name,
  })

  resource(api, 'warehouses', items, {
    view: views.warehouse,
    read({ body }, item) {
      const typeId = body.record('type').number('id')
      requireFilled(body.record('type'), { id: 'warehouse_type' })
      return { name: filled(body, 'name'), warehouse: { typeId, ds: body.text('ds') || item?.warehouse?.ds || '' } }
    },
    remove(item) {
      if (usedItems(records, itemTree(items)).has(item.id)) refuse(400, 61, inUse)
      items.remove(item)
    },
    writers,
    shared: call => ({ ...ofOwnGroup(call), type: itemTypes.warehouse }),
    search: item => [item.name],
    sort: item => item.name,
  })

  api.post('products/search', ({ caller, query, body }) => {
    const conditions = body.records('attributes')
    return pageOf(
      products.where(product => product.groupId === caller.group.id && fits(product, conditions)),
      query,
      {
        search: product => [product.name, product.code, product.serialNumber],
        parts: { code: product => [product.code], serialNumber: product => [product.serialNumber] },
        filters: { warehouseId: product => [...product.stock.keys()] },
        sort: product => `${product.name} ${product.serialNumber ?? ''}`,
      },
      views.product,
    )
  })

  api.get('products/:id', ({ caller, params }) => views.product(ownRecord(caller, products, params.id)))

  api.put('products/:id', ({ caller, params, body }) => {
    requireRight(mayActAs(caller, ...writers))
    const product = ownRecord(caller, products, params.id)
    requireFilled(body, { code: 'code', name: 'name', uom: 'unit_of_measurement' })
    body.records('productAttributeList').forEach(attribute => requireFilled(attribute, { name: 'name', value: 'value' }))
    return views.product(Object.assign(product, readProduct(body)))
  })
}
