import type { StagePlan } from '../templates/records'
import { writeNumber } from '@/core/texts/numbers'
import { t } from '@/core/texts/translationsService'

const write = (value: number | null | undefined, unit = '') => (typeof value === 'number' ? writeNumber(value) + unit : '-')

/** The plan of a stage that counts pieces, as labels (text keys) and values. */
export const planFacts = ({ expectedPiecesNumber, acceptableProductionScrapsPercentage, targetSpeed }: StagePlan) => [
  { label: 'expected_pieces_number', text: write(expectedPiecesNumber) },
  { label: 'scraps_percentage', text: write(acceptableProductionScrapsPercentage, '%') },
  { label: 'target_speed', text: write(targetSpeed, ` ${t('prd_default_unit_of_measure_sm')}`) },
]
