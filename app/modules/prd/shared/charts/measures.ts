/*
 * Each measure tells the chart code which number to read from a sampling, what to compare it with,
 * and under which text keys to show both. They are plain functions of one sampling, so the same
 * timeline can be drawn with any of them.
 */
import type { Measure } from './stageLines'

export const goodPieces: Measure = {
  title: 'pieces',
  unit: '',
  value: ({ lastModifiedValue }) => lastModifiedValue,
  valueName: ({ projection }) => (projection ? 'prediction' : 'produced_production'),
  target: ({ expectedValue }) => expectedValue,
  targetName: 'planned_production',
}

export const scrapPieces: Measure = {
  title: 'scrap',
  unit: '',
  value: ({ lastModifiedValue }) => lastModifiedValue,
  valueName: ({ projection }) => (projection ? 'prediction' : 'scrap'),
  // Without a number there is no target to draw or list, so the empty name is never shown.
  target: () => null,
  targetName: '',
}

/** Scraps in percent, with the acceptable percentage as a constant target. */
export const scrapShare = (acceptable?: number | null): Measure => ({
  title: 'scraps_percentage',
  unit: '%',
  value: ({ scrapsPercentage }) => scrapsPercentage,
  valueName: () => 'scraps_percentage',
  // The same for all samplings, which makes the target a level line; without a percentage there is
  // none.
  target: () => acceptable,
  targetName: 'expected_scrap',
})
