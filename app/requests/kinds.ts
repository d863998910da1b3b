import type { Component } from 'vue'
import type { RouteComponent } from 'vue-router'
import type { CallModule } from '@/calls/records'
import type { RoleCode } from '@/core/constants'
import type { Screen } from '@/core/pages/pages'
import type { PageResult } from '@/core/records'
import type { PageQuery } from '@/core/server/server'
import type { Item } from '@/items/records'
import type { ChatClient, RequestClient } from './clients'
import type { Replacement, Request, RequestCategory, RequestId } from './records'
import { defineComponent, h } from 'vue'
import { getOffers } from '@/core/pages/SideMenuService'

type Search<Row> = (page: PageQuery) => Promise<PageResult<Row>>

type OfferedItem = Pick<Item, 'id' | 'name'> & Partial<Pick<Item, 'parent' | 'ownerGroup'>>

/** Differences between the requests of the modules. */
export interface RequestKind {
  /** Also used in server paths. */
  module: CallModule
  /** Module in the codes of notices, such as `VORKANTA.MAINTENANCE.REQUEST_OPENING`. */
  notices: 'MAINTENANCE' | 'PRODUCTION'
  client: RequestClient
  chat: ChatClient
  /** Property names for category and participants. */
  categoryField: 'malfunctionCategory' | 'category'
  participantsField: 'maintenanceAssistances' | 'assistances'
  /** Role of users who open requests. */
  operator: RoleCode
  /** Participants shown on the small card, with their text keys; without a role, the first participant. */
  helpers: readonly { role?: RoleCode; label: string }[]
  /** Text key for the item. */
  itemLabel: 'item' | 'line'
  searchCategories: Search<RequestCategory>
  /** For a new request. */
  searchItems: Search<OfferedItem & Pick<Item, 'currentRequest'>>
  list: {
    /** Storage key of the filter. */
    name: string
    /** Search for the filter by item. */
    searchItems: Search<OfferedItem>
    /** Query parameter of the filter by category, if there is one. */
    categories?: 'malfunctionCategory' | 'categoryId'
  }
  /** Only for maintenance: replaced components and assistants. */
  repair?: {
    getReplacements: (id: RequestId) => Promise<{ replacements: Replacement[] }>
    /** Edits the list `replacements` in place. */
    editor: Component
    manageReplacements: (request: Request) => Promise<unknown>
    addAssistant: (request: Request) => Promise<unknown>
    askSupervisorInvolvement: (id: RequestId) => Promise<unknown>
  }
}

type Load = () => Promise<{ default: RequestKind }>

declare module '@/core/pages/pages' {
  interface Offers {
    /** Requests of the module. */
    requests: Load
  }
}

/** Loads the kind of a module's requests. */
export async function kindOf(module: CallModule): Promise<RequestKind> {
  const { offer } = getOffers('requests').find(({ route }) => route === module)!
  return (await offer()).default
}

/** All modules share the same pages for requests, which get the kind as a prop. */
function pageFor(load: () => Promise<{ default: Component }>, kind: Load) {
  return async (): Promise<RouteComponent> => {
    const [{ default: page }, { default: own }] = await Promise.all([load(), kind()])
    return defineComponent({
      inheritAttrs: false,
      setup:
        (_, { attrs }) =>
        () =>
          h(page, { ...attrs, kind: own }),
    })
  }
}

/** Pages for requests, to be added to the pages of a module. */
export const requestScreens = <Role extends string>(kind: Load, roles: readonly Role[]): Screen<Role>[] => [
  {
    name: 'requests',
    roles,
    menu: { label: 'requests', icon: 'fa-comments' },
    view: pageFor(() => import('./list/RequestsPage.vue'), kind),
  },
  {
    name: 'request',
    path: 'requests/:id',
    roles,
    title: { label: 'request', icon: 'fa-comment' },
    list: 'requests',
    keepsOnQuery: true,
    view: pageFor(() => import('./page/RequestPage.vue'), kind),
  },
]
