import type { ModuleCode } from '@/core/constants'
import { openPage } from '@/core/pages/openPage'

/** Leads to what a module knows of an item or a SKU, on the page of that. */
export const showTab =
  (page: 'itemDetails' | 'skuDetails', moduleTab: ModuleCode) =>
  ({ id }: { id: string | number }) =>
    openPage({ name: page, params: { id }, query: { tab: 'MODULES', moduleTab } })
