import type { StageOwner } from './stageScreen'
import type { StageId } from '../../records'
import { holds } from '@/core/session/permissions'

/** Operators may edit the current stage only; all others may edit every stage until the production is archived. */
export const mayEditStage = (id: StageId, { currentStageId, isArchived }: Pick<StageOwner, 'currentStageId' | 'isArchived'>) =>
  holds('ROUTE.PRD.PRD_OPERATOR') ? id === currentStageId : !isArchived

/** Whether the user may manage the work of operators. */
export const leadsProduction = () => (['ADMIN', 'ROUTE.PRD.PRD_MANAGER', 'ROUTE.PRD.PRD_SUPERVISOR'] as const).some(holds)
