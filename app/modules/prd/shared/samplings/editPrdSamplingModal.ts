import type { Sampling, SamplingId, StageInstance } from '../../records'
import type { ReloadStages } from '../stage/stageScreen'
import { serverNow } from '@/core/dates/serverTime'
import { openDialog } from '@/core/dialogs/dialogs'

/** Samplings without an id can't be edited or deleted. */
export type StoredSampling = Sampling & { id: SamplingId }

interface Inputs {
  stage?: StageInstance
  time?: number
  reload?: ReloadStages
  sampling?: StoredSampling
  reread?: () => Promise<Sampling | undefined>
}
const open = (inputs: Inputs) => openDialog(() => import('./EditPrdSamplingDialog.vue'), inputs)

/**
 * Adds a count to a stage and returns it. The default time is the end of the stage, or now if it is still running.
 * `reload` loads what other users have counted.
 */
export const create = (stage: StageInstance, reload: ReloadStages) => open({ stage, time: stage.endTime ?? serverNow().getTime(), reload })
/** Edits a sampling; `reread` reloads it. */
export const edit = (sampling: StoredSampling, reread: () => Promise<Sampling | undefined>) => open({ sampling, reread })
