import type { ProductionLine } from '../records'
import { t } from '@/core/texts/translationsService'
import { contrastColor } from '../shared/stage/contrastColor'

interface LineStatus {
  state: 'idle' | 'running' | 'paused'
  icon: string
  text: string
  /** Missing without a current stage. */
  color?: string
  ink?: string
}

/** The status of a line, with its icon and colours. */
export function lineStatus({ currentProductionInstance: running }: Pick<ProductionLine, 'currentProductionInstance'>): LineStatus {
  const stage = running?.currentStage
  if (!stage) return { state: 'idle', icon: 'fa-stop', text: t('no_work') }
  const colors = { color: stage.color, ink: contrastColor(stage.color) }
  return stage.status === 'PAUSED'
    ? { state: 'paused', icon: 'fa-pause', text: t('stage_PAUSED'), ...colors }
    : { state: 'running', icon: 'fa-play', text: stage.categoryDescription, ...colors }
}
