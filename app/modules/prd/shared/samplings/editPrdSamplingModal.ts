import type { Sampling, SamplingId, StageInstance } from '../../records'
import type { ReloadStages } from '../stage/stageScreen'
import { openDialog } from '@/core/dialogs/dialogs'

/** Samplings without an id can't be edited or deleted. */
export type StoredSampling = Sampling & { id: SamplingId }

/** Adds a count to a stage and returns it. `reload` loads what other users have counted. */
export const create = (stage: StageInstance, reload: ReloadStages) =>
  openDialog(() => import('./NewPrdSamplingDialog.vue'), { stage, reload })
/** Edits a sampling; `reread` reloads it. */
export const edit = (sampling: StoredSampling, reread: () => Promise<Sampling | undefined>) =>
  openDialog(() => import('./EditPrdSamplingDialog.vue'), { sampling, reread })
