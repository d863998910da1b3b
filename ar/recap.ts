import type { ArQuery } from './query'
import type { ArText } from './texts'

export type RequestState = 'PENDING' | 'ACCEPTED' | 'CLOSED'
export type StageKind = 'TEMPORAL' | 'PIECES_PRODUCTION' | 'TEMPORAL_PIECES'

interface RequestShort {
  id: number
  title: string
  code: string
  currentStatus: RequestState
}

export interface Maintenance {
  unplanned?: { requests?: (RequestShort & { openingTime: number })[] | null; more?: boolean }
  planned?: {
    activities?:
      { id: number; type: 'EVENT' | 'DEADLINE'; plannedStartTime?: number | null; plannedEndTime: number; request: RequestShort }[] | null
    more?: boolean
  }
}

export interface Production {
  currentStage?: {
    name: string
    color: string
    categoryDescription: string
    type: StageKind
    status: 'ACTIVE' | 'PAUSED'
    sequenceOrderNumber: number
    startTime: number
    expectedDuration?: number | null
    expectedPiecesNumber?: number | null
    goodPiecesNumber?: number | null
    scrapsNumber?: number | null
    activeRequest: boolean
  } | null
  oee?: number | null
  totalStagesNumber?: number
  processOrder?: string | null
  skuCode?: string | null
  noWorkStartTime?: number | null
}

export interface Order {
  activity?: {
    paused: boolean
    productionOrder: { name: string; processOrder?: string | null }
    subProduction: { name: string }
    stage: { name: string; color: string; categoryDescription: string; type: StageKind }
  } | null
}

export interface Telemetry {
  telemetrized: boolean
  properties?:
    | {
        id: number
        name: string
        type: 'NUMERIC' | 'STRING' | 'BOOLEAN'
        value?: string | number | boolean | null
        timestamp?: number | null
        favorite?: boolean
      }[]
    | null
  furtherProperties?: boolean
}

/** Data of the modules about an item; null for modules without any. */
export interface ItemRecap {
  item: { name: string; type: string }
  modulesInfo: { mnt?: Maintenance | null; prd?: Production | null; prc?: Order | null; tel?: Telemetry | null }
}
export type ModuleKey = keyof ItemRecap['modulesInfo']

/** The modules with data, in the order of the tabs. */
export const modulesOf = ({ modulesInfo }: ItemRecap) => (['mnt', 'prc', 'prd', 'tel'] as const).filter(key => modulesInfo[key])

/** Item id in the text of a QR code; undefined for other codes. */
export const itemIdIn = (code: string) => code.split('-')[2] || undefined

/** Error with the text key of its message. */
export class RecapError extends Error {
  readonly text: ArText
  constructor(text: ArText) {
    super(text)
    this.text = text
  }
}

const mostEntries = 4
const timeout = 20_000
/** Error codes of the server for items that the user may not read. */
const unauthorised = [31, 32]

export async function getRecap(id: string, query: ArQuery): Promise<ItemRecap> {
  const headers = {
    'Authorization': query.Authorization ?? '',
    'Accept-Language': query['Accept-Language'] ?? 'en',
    'ClientID': query.ClientID ?? '',
  }
  try {
    const address = `${query.ServerPath}/vorkanta-core/${query.ApiVersion}/recap/${encodeURIComponent(id)}?max=${mostEntries}`
    const response = await fetch(address, { headers, signal: AbortSignal.timeout(timeout) })
    const body = (await response.json()) as Partial<ItemRecap> & { code?: number }
    if (response.ok && body.item && body.modulesInfo) return body as ItemRecap
    if (!response.ok && unauthorised.includes(Number(body.code))) throw new RecapError('unauthorized_item')
  } catch (error) {
    if (error instanceof RecapError) throw error
    console.warn('Item summary', error)
  }
  throw new RecapError('generic_rest_error')
}
