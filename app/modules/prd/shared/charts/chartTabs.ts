import type { Sampling, StageInstance } from '../../records'
import type { ChartKind } from '../samplings/productionValuesModal'
import { vrkColors } from '@/core/constants'
import { getProdStatColor, getScrapStatColor, lastMeasured } from '../stage/productionUtils'

export interface ChartTab {
  kind: ChartKind
  /** Text key. */
  label: string
  values: readonly Sampling[]
  last?: Sampling
  /** Shows whether the count is as planned. */
  color: string
  /** Shows a warning on the tab. */
  hasWarning: boolean
}

/** The tabs of the three charts of a stage. */
export function chartTabs(stage: StageInstance): ChartTab[] {
  const [good, scraps] = [lastMeasured(stage.goodPiecesSamplings), lastMeasured(stage.scrapsSamplings)]
  const goodPieces = { values: stage.goodPiecesSamplings, last: good, color: getProdStatColor(good, stage) }
  const scrapPieces = { values: stage.scrapsSamplings, last: scraps, color: getScrapStatColor(scraps, stage) }
  return [
    { kind: 'GOOD', label: 'good_pieces', ...goodPieces, hasWarning: goodPieces.color === vrkColors.warning },
    // Only the percentage has a limit.
    { kind: 'SCRAP', label: 'scrap', ...scrapPieces, hasWarning: false },
    { kind: 'SCRAP_PERC', label: 'scraps_percentage', ...scrapPieces, hasWarning: scrapPieces.color === vrkColors.warning },
  ]
}
