import type { Sampling, StageInstance } from '../../records'
import { openDialog } from '@/core/dialogs/dialogs'

const open = (inputs: { stage?: StageInstance, time?: number, sampling?: Sampling }) => openDialog(() => import('./EditPrdSamplingDialog.vue'), inputs)

/** Records a count on a stage; `time` is proposed. Answers what was saved. */
export const create = (stage: StageInstance, time: number) => open({ stage, time })
/** Corrects one that somebody has made. */
export const edit = (sampling: Sampling) => open({ sampling })
