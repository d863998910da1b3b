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

/** In what the requests of one module differ from those of the others. */
export interface RequestKind {
  /** Also the end of the server part that keeps them. */
  module: CallModule
  /** The middle part of the codes of their notices. */
  notices: 'MAINTENANCE' | 'PRODUCTION'
  client: RequestClient
  chat: ChatClient
  /** The fields of a request that hold its category, and who has come to help. */
  categoryField: 'malfunctionCategory' | 'category'
  participantsField: 'maintenanceAssistances' | 'assistances'
  /** The role in which requests are opened. */
  operator: RoleCode
  /** Who helps, as the small card names them under these text keys; without a role it is the first who came. */
  helpers: readonly { role?: RoleCode; label: string }[]
  /** Text key of what they are opened on. */
  itemLabel: 'item' | 'line'
  searchCategories: Search<RequestCategory>
  /** For a new request. */
  searchItems: Search<Pick<Item, 'id' | 'name' | 'currentRequest'>>
  list: {
    /** Names the kept filter. */
    name: string
    /** What its items are found with. */
    searchItems: Search<Pick<Item, 'id' | 'name'>>
    /** The filter by category, if there is one. */
    categories?: 'malfunctionCategory' | 'categoryId'
  }
  /** What is kept of the repair itself. */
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
    /** The requests for assistance that the module keeps. */
    requests: Load
  }
}

/** For whoever knows only the module, such as a dialog that is opened from elsewhere. */
export async function kindOf(module: CallModule): Promise<RequestKind> {
  const { offer } = getOffers('requests').find(({ route }) => route === module)!
  return (await offer()).default
}

/** The pages of a module's requests are the same for all, with its kind as a further input. */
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

/** For the table of a module that keeps requests. */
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
