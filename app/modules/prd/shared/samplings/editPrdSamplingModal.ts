import type { Sampling, SamplingId, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'

/** Without an identifier, it can be neither corrected nor deleted. */
export type StoredSampling = Sampling & { id: SamplingId }

const open = (inputs: { stage?: StageInstance, time?: number, sampling?: StoredSampling }) => openDialog(() => import('./EditPrdSamplingDialog.vue'), inputs)

/** Records a count on a stage; `time` is proposed. Answers what was saved. */
export const create = (stage: StageInstance, time: number) => open({ stage, time })
/** Corrects one that somebody has made. */
export const edit = (sampling: StoredSampling) => open({ sampling })
