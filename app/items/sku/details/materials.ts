import type { PageResult } from '@/core/records'
import type { Material } from '../../records'
import { modules } from '@/core/constants'
import { getModuleResourcePath } from '@/core/server/restUtils'
import { given, type PageQuery, postFor } from '@/core/server/server'

/** The products that the warehouses know. */
export const searchMaterials = (page: PageQuery) =>
  postFor<PageResult<Material>>(getModuleResourcePath(modules.wrh, 'products/search'), { attributes: [] }, given({ ...page }), { repeatable: true })
