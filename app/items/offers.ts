import type { Role } from '@/core/records'
import type { Item, Sku } from './records'
import type { TextKey } from '@/core/texts/translationsService'

/** Action for an item or SKU that was found by its QR code or beacon. */
export interface FoundAction<Found> {
  label: TextKey
  /** Required roles: one of these on the item, or in general for a SKU. Administrators don't need any. */
  roles: readonly string[]
  exceptAdmins?: boolean
  fits?: (found: Found) => boolean
  /** `roles` are those of the user on the item, or in general. */
  run: (found: Found, roles: readonly Role[]) => unknown
}

declare module '@/core/pages/pages' {
  interface Offers {
    /** Tab on the page of an item, with the props `item` and `allowedRoles`. */
    itemTab: View
    /** Tab on the page of a SKU, with the prop `sku`. */
    skuTab: View
    itemActions: readonly FoundAction<Item>[]
    skuActions: readonly FoundAction<Sku>[]
    /** Shows the default values of a production, or edits them with `editMode`: changes the prop `obj` in place. */
    productionValues: View
    /** Box in the details of a SKU, with the prop `sku`. */
    skuBox: View
    /** Additional fields in the form of an item that is a warehouse. */
    warehouseFields: View
  }
}
