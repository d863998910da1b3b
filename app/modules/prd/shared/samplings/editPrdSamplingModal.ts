import type { Sampling, SamplingId, StageInstance } from '../../records'
import type { ReloadStages } from '../stage/stageScreen'
import { serverNow } from '@/core/dates/serverTime'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without an identifier, it can be neither corrected nor deleted. */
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
 * Records a count on a stage, by default for the end of the stage, or for now while it lasts. Answers what was saved.
 * `reload` tells what others have counted.
 */
export const create = (stage: StageInstance, reload: ReloadStages) => open({ stage, time: stage.endTime ?? serverNow().getTime(), reload })
/** Corrects one that somebody has made; `reread` gives it as it stands now. */
export const edit = (sampling: StoredSampling, reread: () => Promise<Sampling | undefined>) => open({ sampling, reread })
