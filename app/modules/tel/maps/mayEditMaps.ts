/*
 * Lets users edit maps if they hold either permission.
 */
import { holds } from '@/core/session/permissions'

export const mayEditMaps = () => holds('ADMIN') || holds('ROUTE.TEL.TEL_MANAGER')
