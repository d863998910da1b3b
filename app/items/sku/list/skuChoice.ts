import type { Item, SkuFamily } from '../../records'
import type { SkuFilter } from '../SkuService'

/** Filter with whole families and lines; converted to ids for the server. */
export interface SkuChoice extends Pick<SkuFilter, 'code' | 'active'> {
  familyId: SkuFamily[]
  lineId: Item[]
}

export const noChoice: SkuChoice = { familyId: [], lineId: [], active: null }

export const filterOf = ({ familyId, lineId, ...choice }: SkuChoice): SkuFilter => ({
  ...choice,
  familyId: familyId.map(({ id }) => id),
  lineId: lineId.map(({ id }) => id),
})
