import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'

const everyone = ['admin', 'manager', 'consumer'] as const

export default defineModule({
  code: 'DCTX',
  route: modules.dctx,
  prefix: 'dctx',
  roles: { admin: userTypes.ADMIN, manager: userTypes.DCTX_MANAGER, consumer: userTypes.DCTX_CONSUMER },
  screens: [
    { name: 'documents', roles: everyone, menu: { label: 'documents', icon: 'fa-book' } },
    {
      name: 'document',
      path: 'documents/:id',
      roles: everyone,
      title: { label: 'document', icon: 'fa-book' },
      list: 'documents',
      keepsOnQuery: true,
    },
  ],
})
