import type { ProductionSensorType } from '../records'

/** Text keys of what each type of sensor counts. */
export const countedBy: Record<ProductionSensorType, string> = { GOOD_PIECES_COUNTER: 'good_pieces', SCRAPS_COUNTER: 'scrap_pieces' }
