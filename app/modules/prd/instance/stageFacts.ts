import type { StageInstance } from '../records'
import { t } from '@/core/texts/translationsService'

const withUnit = (value: number | null | undefined, unit = '') => typeof value === 'number' ? `${value}${unit}` : '-'

/** What was planned for a stage, under its text keys. */
export function stageFacts(stage: StageInstance): { label: string, text: string }[] {
  return [
    { label: 'description', text: stage.description || '-' },
    ...stage.type === 'PIECES_PRODUCTION'
      ? [
          { label: 'expected_pieces_number', text: withUnit(stage.expectedPiecesNumber) },
          { label: 'scraps_percentage', text: withUnit(stage.acceptableProductionScrapsPercentage, '%') },
          { label: 'target_speed', text: withUnit(stage.targetSpeed, ` ${t('prd_default_unit_of_measure_sm')}`) },
          { label: 'ipc_occurences', text: withUnit(stage.ipcOccurrences || null) },
        ]
      : [],
    { label: 'notes', text: stage.notes || '-' },
    { label: 'hint', text: stage.hints || '-' },
  ]
}
