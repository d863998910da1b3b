import type {} from '@/core/pages/pages'

declare module '@/core/pages/pages' {
  interface Offers {
    /** What the module knows of a line while a production runs there: a component with the inputs `item`, which is the line, and `sku`. */
    productionTab: View
  }
}
