import type { Id } from '@/core/ids'
import type { StageType, TemplateStage } from '../../templates/records'
import { byCode } from '@/core/byCode'
import { hasAtMost, isWithin } from '@/components/inputs/numbers'
import { isPropertyComplete } from '../properties/propertyValidation'

export const countsPieces = ({ type }: Pick<TemplateStage, 'type'>) => type !== null && type !== 'TEMPORAL'
export const takesTime = ({ type }: Pick<TemplateStage, 'type'>) => type !== null && type !== 'PIECES_PRODUCTION'

export const kindSigns = byCode<StageType, { label: string; icon: string }>(
  {
    PIECES_PRODUCTION: { label: 'pieces_production', icon: 'fa-th-large' },
    TEMPORAL: { label: 'temporal', icon: 'fa-clock-o' },
    TEMPORAL_PIECES: { label: 'mixed_production', icon: 'fa-tasks' },
  },
  label => ({ label, icon: 'fa-question-circle' }),
)

export const newStage = (sequenceOrderNumber: number): TemplateStage => ({
  sequenceOrderNumber,
  name: '',
  category: null,
  type: null,
  properties: [],
  ipcProperties: [],
})

/**
 * Removes what the new type doesn't use, and sets what it needs to 0. Scraps and properties of controls are kept in case the
 * user changes back, except with `mayBeBoth`: there a type is only lost by unticking it.
 */
export function changeType(stage: TemplateStage, type: StageType | null, mayBeBoth = false) {
  stage.type = type
  if (!type) return
  if (!takesTime(stage)) delete stage.expectedDuration
  // Stored stages may have no duration.
  else if (!stage.id && stage.expectedDuration === undefined) stage.expectedDuration = 0
  if (countsPieces(stage)) {
    stage.ipcOccurrences ??= 0
    return
  }
  delete stage.expectedPiecesNumber
  delete stage.targetSpeed
  delete stage.ipcOccurrences
  if (!mayBeBoth) return
  delete stage.acceptableProductionScrapsPercentage
  stage.ipcProperties = []
}

export const inOrder = <Part extends { sequenceOrderNumber: number }>(parts: readonly Part[]) =>
  [...parts].sort((one, other) => one.sequenceOrderNumber - other.sequenceOrderNumber)

/** Numbers the stages by their position, as other users may have added or deleted some. */
export function withNumbers<Owner extends object>(owner: Owner): Owner {
  const { stages } = owner as { stages?: readonly object[] }
  return stages ? { ...owner, stages: stages.map((stage, index) => ({ ...stage, sequenceOrderNumber: index + 1 })) } : owner
}

export const speedLimits = { min: 0, decimals: 6 }
const isSpeed = (speed?: number | null) =>
  typeof speed !== 'number' || (isWithin(speed, speedLimits) && hasAtMost(speed, speedLimits.decimals))

/** Whether the stage would pass the form's validation, without rendering the form. */
export function isStageComplete(stage: TemplateStage, templateId?: Id<string>) {
  const { name, category, type, properties, ipcProperties, targetSpeed } = stage
  const { expectedPiecesNumber: pieces, acceptableProductionScrapsPercentage: scraps, ipcOccurrences: checks } = stage
  const asked = countsPieces(stage) ? [...properties, ...ipcProperties] : properties
  return (
    Boolean(name.trim() && category && type)
    && asked.every(property => isPropertyComplete(property, templateId))
    && (!countsPieces(stage)
      || ((scraps ?? 0) <= 100 && isSpeed(targetSpeed) && [pieces, scraps, checks].every(count => Number.isInteger(count ?? 0))))
  )
}
