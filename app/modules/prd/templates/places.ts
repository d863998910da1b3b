import type { PageQuery } from '@/core/server/server'
import type { ProductionTemplate } from './records'
import { itemTypes } from '@/core/constants'
import { getSearchRole } from '@/core/pages/routeRolesUtils'
import { t } from '@/core/texts/translationsService'
import { getAllItems } from '@/items/ItemsService'

/** A template belongs to a line, or to a business unit with all its lines. */
export const findPlaces = (page: PageQuery): Promise<{ results: ProductionTemplate['item'][] }> =>
  getAllItems(page, { type: [itemTypes.line, itemTypes.businessUnit], roleCode: getSearchRole() }, { shortInfo: true })

export const placesLabel = () => `${t('BUSINESS_UNIT')} - ${t('line')}`
