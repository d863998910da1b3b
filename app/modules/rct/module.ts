import { modules, userTypes } from '@/core/constants'
import { defineModule } from '@/core/pages/pages'

const everyone = ['admin', 'manager'] as const

export default defineModule({
  code: 'RCT',
  route: modules.rct,
  prefix: 'rct',
  roles: { admin: userTypes.ADMIN, manager: userTypes.RCT_MANAGER },
  screens: [
    { name: 'applets', roles: everyone, menu: { label: 'applets', icon: 'fa-rocket' } },
    {
      name: 'applet',
      path: 'applets/:id',
      roles: everyone,
      title: { label: 'applet_details', icon: 'fa-rocket' },
      list: 'applets',
      keepsOnQuery: true,
    },
    { name: 'log', roles: everyone, menu: { label: 'executed_actions', icon: 'fa-bolt' } },
  ],
})
