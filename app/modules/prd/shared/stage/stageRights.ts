import type { StageOwner } from './stageScreen'
import type { StageId } from '../../records'
import { holds } from '@/core/session/permissions'

/** Operators fill in the stage that runs; the others may correct all of them until the production is archived. */
export const mayEditStage = (id: StageId, { currentStageId, isArchived }: Pick<StageOwner, 'currentStageId' | 'isArchived'>) =>
  holds('ROUTE.PRD.PRD_OPERATOR') ? id === currentStageId : !isArchived

/** Whether the user answers for the work of others. */
export const leadsProduction = () => (['ADMIN', 'ROUTE.PRD.PRD_MANAGER', 'ROUTE.PRD.PRD_SUPERVISOR'] as const).some(holds)
