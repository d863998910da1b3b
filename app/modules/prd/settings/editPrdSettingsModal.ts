/*
 * Loads the two parts of the production settings and opens the dialog that edits them. The dialog
 * doesn't load them through `open`: callers pass complete settings, such as the result of `read`.
 */
import type { Role } from '@/core/records'
import type { StageCategory } from '../templates/records'
import { openDialog } from '@/core/dialogs/dialogs'
import { getStageCategories } from '../PrdTemplatesService'
import { getInstantiationRoles } from '../ProductionService'

export interface ProductionSettings {
  stageCategories: StageCategory[]
  /** The roles that may start productions. */
  instantiationRoles: Role[]
}

export async function read(): Promise<ProductionSettings> {
  // Both requests run at once; if either fails, `read` rejects, so half-filled settings are never
  // returned.
  const [categories, roles] = await Promise.all([getStageCategories(), getInstantiationRoles()])
  return { stageCategories: categories.results, instantiationRoles: roles.results }
}
export const open = (settings: ProductionSettings) => openDialog(() => import('./EditPrdSettingsDialog.vue'), { settings })
