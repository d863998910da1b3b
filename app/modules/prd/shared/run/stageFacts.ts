import type { StageInstance } from '../../records'
import { planFacts } from '../planFacts'

/** The plan of a stage, as labels (text keys) and values. */
export function stageFacts(stage: StageInstance): { label: string; text: string }[] {
  return [
    { label: 'description', text: stage.description || '-' },
    ...(stage.type === 'PIECES_PRODUCTION'
      ? [...planFacts(stage), { label: 'ipc_occurences', text: String(stage.ipcOccurrences || '-') }]
      : []),
    { label: 'notes', text: stage.notes || '-' },
    { label: 'hint', text: stage.hints || '-' },
  ]
}
