/*
 * Binds the shared functions for requests to the `prc` module.
 */
import { modules } from '@/core/constants'
import { requestsOf } from '@/requests/clients'

export const PrcRequestsService = requestsOf(modules.prc)
