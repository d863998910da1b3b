import { modules, userTypes } from '@/core/constants'
import { openPage } from '@/core/pages/openPage'
import { defineModule, type View } from '@/core/pages/pages'

const everyone = ['admin', 'manager', 'consumer'] as const
const tab: View = () => import('./shared/DocumentsTab.vue')

/** Leads to the documents on the page of what was found. */
const showDocuments = (page: string) => [{
  label: 'show_documents',
  roles: [userTypes.DCTX_MANAGER, userTypes.DCTX_CONSUMER],
  run: ({ id }: { id: string | number }) => openPage({ name: page, params: { id }, query: { tab: 'MODULES', moduleTab: 'DCTX' } }),
}]

export default defineModule({
  code: 'DCTX',
  route: modules.dctx,
  prefix: 'dctx',
  roles: { admin: userTypes.ADMIN, manager: userTypes.DCTX_MANAGER, consumer: userTypes.DCTX_CONSUMER },
  offers: {
    itemTab: tab,
    skuTab: tab,
    productionTab: tab,
    itemActions: showDocuments('itemDetails'),
    skuActions: showDocuments('skuDetails'),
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
