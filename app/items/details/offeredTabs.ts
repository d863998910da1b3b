import type { ModuleTab } from './ModuleTabs.vue'
import { defineAsyncComponent } from 'vue'
import { modulesCodes } from '@/core/constants'
import { getOffers } from '@/core/pages/SideMenuService'

const placeOf = ({ code }: ModuleTab) => (modulesCodes as readonly string[]).indexOf(code)

/** Tabs that the modules provide for items or SKUs, in the order of `modulesCodes`. */
export const offeredTabs = (kind: 'itemTab' | 'skuTab'): ModuleTab[] =>
  getOffers(kind)
    .map(({ code, offer }) => ({ code, view: defineAsyncComponent(offer) }))
    .sort((a, b) => placeOf(a) - placeOf(b))
