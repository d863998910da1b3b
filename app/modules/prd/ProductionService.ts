import type { RoleCode } from '@/core/constants'
import type { ItemId } from '@/core/ids'
import type { Role } from '@/core/records'
import type { ProductionId, ProductionLine, StageId } from './records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { get, getList, getPage, type PageQuery, post, type RequestOptions } from '@/core/server/server'

const path = (rest: string) => getModuleResourcePath(modules.prd, rest)

/** The roles whose holders may start a production. */
export const getInstantiationRoles = () => getList<Role>(path('instantiationRoles'))
export const saveInstantiationRoles = (roles: readonly Role[]) => post(path('instantiationRoles'), roles)

export interface LinesFilter {
  roleCode?: RoleCode | null
}

export const getLines = (page?: PageQuery, filter?: LinesFilter) => getPage<Pick<ProductionLine, 'id' | 'name'>>(path('lines'), page, filter)
export const getLineById = (id: ItemId, options?: RequestOptions) => get<ProductionLine>(path('lines/:id'), { id }, options)

const step = (name: string) => (id: ProductionId, stageId: StageId) => post(path(`productionInstances/:id/${name}`), { stageId }, { id })
export const pauseProduction = step('pause')
export const resumeProduction = step('resume')
/** Ends the production on its last stage. */
export const nextStage = step('nextStage')
