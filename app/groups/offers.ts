import type {} from '@/core/pages/pages'

declare module '@/core/pages/pages' {
  interface Offers {
    /** A box of the group's settings page. */
    settings: View
  }
}
