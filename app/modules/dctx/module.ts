/*
 * Describes the documents module to the page framework: its roles, what it offers to the pages of
 * items, SKUs and production, and its own two screens. The views are import functions, so their
 * code is loaded only when a view is called for.
 */
import { modules, userTypes } from '@/core/constants'
import { defineModule, type View } from '@/core/pages/pages'
import { showTab } from '@/items/showTab'

/**
 * These are keys of `roles` below, not role codes; `showDocuments` takes the codes themselves.
 */
const everyone = ['admin', 'manager', 'consumer'] as const
const tab: View = () => import('./shared/DocumentsTab.vue')

/**
 * Shared by the item and SKU actions, which differ only in the details page whose tab they show.
 */
const showDocuments = { label: 'show_documents', roles: [userTypes.DCTX_MANAGER, userTypes.DCTX_CONSUMER] }

export default defineModule({
  code: 'DCTX',
  icon: 'fa-file',
  route: modules.dctx,
  prefix: 'dctx',
  roles: { admin: userTypes.ADMIN, manager: userTypes.DCTX_MANAGER, consumer: userTypes.DCTX_CONSUMER },
  offers: {
    itemTab: tab,
    skuTab: tab,
    productionTab: tab,
    itemActions: [{ ...showDocuments, run: showTab('itemDetails', 'DCTX') }],
    skuActions: [{ ...showDocuments, run: showTab('skuDetails', 'DCTX') }],
  },
  screens: [
    { name: 'documents', roles: everyone, menu: { label: 'documents', icon: 'fa-book' }, view: () => import('./documents/DocumentsPage.vue') },
    {
      name: 'document',
      path: 'documents/:id',
      roles: everyone,
      title: { label: 'document', icon: 'fa-book' },
      list: 'documents',
      keepsOnQuery: true,
      view: () => import('./document/DocumentPage.vue'),
    },
  ],
})
