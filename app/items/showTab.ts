import type { ModuleCode } from '@/core/constants'
import { openPage } from '@/core/pages/openPage'

/** Opens the tab of a module on the page of an item or SKU. */
export const showTab =
  (page: 'itemDetails' | 'skuDetails', moduleTab: ModuleCode) =>
  ({ id }: { id: string | number }) =>
    openPage({ name: page, params: { id }, query: { tab: 'MODULES', moduleTab } })
