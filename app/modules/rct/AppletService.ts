import type { ActionLog, Applet, AppletId } from './records'
import type { RoleCode } from '@/core/constants'
import type { ItemId } from '@/core/ids'
import type { PropertyId } from '@/modules/tel/records'
import { modules } from '@/core/constants'
import { eachRow } from '@/core/server/normalise'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getPage, type PageQuery, post, remove, saveFor } from '@/core/server/server'
import { normaliseApplet, normaliseLogEntry } from './records'

const path = (rest: string) => getModuleResourcePath(modules.rct, rest)

/** Rules can only watch telemetry of items so far. */
export const watched = { moduleCode: 'TEL', objectType: 'ITEM' } as const

export interface AppletsQuery {
  moduleCode?: 'TEL'
  objectType?: 'ITEM'
  objectId?: ItemId
  propertyId?: PropertyId[]
  /** Default: both active and inactive ones. */
  active?: boolean | null
  roleCode?: RoleCode[]
}

export interface LogQuery {
  moduleCode?: 'TEL'
  objectType?: 'ITEM'
  /** Epoch milliseconds. */
  since?: number
  until?: number
  appletId?: AppletId
  itemId?: ItemId[]
}

/** A rule in the wizard; `objectId` is missing until an item is chosen. */
export type AppletDraft = Omit<Applet, 'id' | 'objectId' | 'objectName'> & Partial<Applet>

export const getApplets = (page?: PageQuery, filter?: AppletsQuery) =>
  getPage<Applet>(path('applets'), page, filter).then(eachRow(normaliseApplet))
export const getAppletById = (id: AppletId) => get<Applet>(path('applets/:id'), { id }).then(normaliseApplet)
export const saveApplet = (applet: AppletDraft) => saveFor<Applet>(path('applets'), applet).then(normaliseApplet)
export const deleteAppletById = (id: AppletId) => remove(path('applets/:id'), { id })
export const activate = (id: AppletId) => post(path('applets/:id/activation'), undefined, { id })
export const deactivate = (id: AppletId) => post(path('applets/:id/deactivation'), undefined, { id })

export const getAppletLog = (id: AppletId, page?: PageQuery) =>
  getPage<ActionLog>(path('applets/:id/log'), page, {}, { id }).then(eachRow(normaliseLogEntry))
export const getLog = (page?: PageQuery, filter?: LogQuery) =>
  getPage<ActionLog>(path('appletLog'), page, filter).then(eachRow(normaliseLogEntry))
