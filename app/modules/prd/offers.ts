import type {} from '@/core/pages/pages'

declare module '@/core/pages/pages' {
  interface Offers {
    /** A tab about the line of a running production: a component with the props `item` (the line) and `sku`. */
    productionTab: View
  }
}
