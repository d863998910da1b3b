import type { Role } from '@/core/records'
import type { Item, Sku } from './records'
import type { TextKey } from '@/core/texts/translationsService'

/** What can be done with a record that was found without a page, such as by its printed code. */
export interface FoundAction<Found> {
  label: TextKey
  /** Offered to who holds one of these on the item, or by himself for a SKU; administrators may do it too. */
  roles: readonly string[]
  exceptAdmins?: boolean
  fits?: (found: Found) => boolean
  /** `roles` are those that the user holds on the item, or by himself. */
  run: (found: Found, roles: readonly Role[]) => unknown
}

declare module '@/core/pages/pages' {
  interface Offers {
    /** The module's tab on an item's page: a component with the inputs `item` and `allowedRoles`. */
    itemTab: View
    /** The same on a SKU's page, with the input `sku`. */
    skuTab: View
    itemActions: readonly FoundAction<Item>[]
    skuActions: readonly FoundAction<Sku>[]
    /** What a production starts with, to read or, with `editMode`, to edit: a component that changes its input `obj` in place. */
    productionValues: View
    /** What the module keeps for a SKU, in a box on the SKU's own side: a component with the input `sku`. */
    skuBox: View
    /** What the editor of an item asks for besides when the item is a warehouse. */
    warehouseFields: View
  }
}
