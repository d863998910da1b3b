import type {} from '@/core/pages/pages'

declare module '@/core/pages/pages' {
  interface Offers {
    /** A box on the settings page of the group. */
    settings: View
  }
}
