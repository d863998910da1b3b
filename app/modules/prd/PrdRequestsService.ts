import { modules } from '@/core/constants'
import { requestsOf } from '@/requests/clients'

export const PrdRequestsService = requestsOf(modules.prd)
